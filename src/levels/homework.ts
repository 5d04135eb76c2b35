import { t } from '@/i18n';

/** One homework that was handed in. */
export interface Homework {
  nodeId: string;
  language: string;
  status: string;
  imageUrl?: string;
  submitTime?: number | string;
  auditComment?: string;
}

/** Levels that are passed by handwriting have such names. */
export const isHomeworkId = (id: string): boolean => /node\d+-\d+-\d+/.test(id);

/** What counts for a level: the newest of its own language. The list begins with the newest. */
export const findHomework = (
  list: readonly Homework[],
  language: string,
  nodeId: string,
): Homework | undefined => list.find((one) => one.nodeId === nodeId && one.language === language);

/** Comments that come with each verdict, typed by nobody, and the keys of their texts. */
const USUAL_COMMENTS = new Map([
  // eslint-disable-next-line no-restricted-syntax -- what is stored for an approval
  ['作业审核通过', 'homeworkApprovedComment'],
  // eslint-disable-next-line no-restricted-syntax -- what is stored for a rejection
  ['抄写不符合要求，请重新提交', 'homeworkRejectedComment'],
]);

/** A reviewer's comment; a usual one in the reader's language. */
export const commentToRead = (comment = ''): string => {
  const key = USUAL_COMMENTS.get(comment);
  return key ? t(key) : comment;
};

/** The text keys of what became of a homework. */
export const VERDICTS: Readonly<Record<string, { title: string; message?: string }>> = {
  pending: { title: 'homeworkStatusPending', message: 'homeworkPendingMessage' },
  approved: { title: 'homeworkStatusApproved', message: 'homeworkApprovedMessage' },
  rejected: { title: 'homeworkStatusRejected', message: 'homeworkRejectedMessage' },
};
