import { decodeText } from '@/runtime';

/** What feedback can be about, with the text keys of the kinds. */
export const FEEDBACK_TYPES: Readonly<Record<string, string>> = {
  word: 'wordError',
  level: 'levelError',
  function: 'functionIssue',
  other: 'other',
};

interface Known {
  content: string;
  /** What the screen that it comes from shows, as lines. */
  detailInfo: string;
}

export interface Feedback {
  feedbackType: string;
  sourcePage: string;
  description: string;
  language: string;
  userId: string;
  userInfo: { _id?: string; id?: string; userId?: string; nickname?: string; avatar?: string };
  status: string;
  wordInfo: (Known & { word: string; language: string }) | null;
  levelInfo: (Known & { nodeId: string; unitId: string }) | null;
  /** Addresses of pictures. */
  images: string[];
  createTime: number;
}

/** The server takes no more. */
const LONGEST_DETAILS = 10_000;

/** What the screen that opens the form tells it. */
export function openingOf(query: Record<string, string>) {
  const told = (name: string) => decodeText(query[name] ?? '');
  const known = (name: string) => ({
    content: '',
    detailInfo: told(name).slice(0, LONGEST_DETAILS),
  });
  return {
    presetType: told('type'),
    sourcePage: told('sourcePage'),
    wordInfo: { word: told('word'), language: told('language'), ...known('wordInfo') },
    levelInfo: {
      nodeId: told('nodeId'),
      unitId: told('unitId') || told('unitIndex'),
      ...known('levelInfo'),
    },
  };
}

const LEFT_OUT = new Map([
  ['word', 'level'],
  ['level', 'word'],
]);

/** Feedback from a word isn't about a level, nor the other way round. */
export const availableTypes = (presetType: string): Record<string, string> =>
  Object.fromEntries(
    Object.entries(FEEDBACK_TYPES).filter(([type]) => type !== LEFT_OUT.get(presetType)),
  );
