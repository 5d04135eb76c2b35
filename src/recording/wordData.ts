import { dialectName, type HandedOver } from './project';

/** Texts that are stored with a recording: always Chinese, whatever the interface language. */
/* eslint-disable no-restricted-syntax */
const KEPT = { dialect: '方言', native: '母语', quality: '高清', recording: '录音' };
/* eslint-enable no-restricted-syntax */

/** A sound that the recorder holds: just recorded, chosen from the device, or from the server. */
export interface HeldSound {
  /** The address to play the sound from. */
  address: string;
  /** Missing if the sound comes from the server. */
  file?: Blob;
  fileName: string;
  format: string;
  /** In seconds; 0 where it isn't known. */
  duration: number;
  isUploadedFile: boolean;
}

export interface SpokenWord {
  word: string;
  frequency: number;
  inputWord: string;
  remark: string;
}

const FORMATS = ['mp3', 'wav', 'm4a', 'aac', 'ogg'];
export const SOUND_FILES = FORMATS.map((format) => `.${format}`).join();
const SOUND_TYPES = FORMATS.map((format) => `audio/${format}`);

/** The format of a sound file, by the ending of its name. */
export function formatOf(fileName: string): string {
  const ending = /\.([^.]*)$/.exec(fileName)?.[1]?.toLowerCase() ?? '';
  return FORMATS.includes(ending) ? ending : 'unknown';
}

export const isSoundFile = ({ name, type }: Pick<File, 'name' | 'type'>): boolean =>
  SOUND_TYPES.includes(type) || formatOf(name) !== 'unknown';

/** The types of sound that browsers record, with the endings of such files. */
const RECORDED: Readonly<Record<string, string>> = {
  'audio/webm': 'webm',
  'audio/mp4': 'm4a',
  'audio/ogg': 'ogg',
};

/** The format and the file name of a sound from the microphone. */
export function recordedFile(word: string, { type }: Blob, now = Date.now()) {
  const format = RECORDED[type] ?? 'mp3';
  return { format, fileName: `${KEPT.recording}_${word}_${now}.${format}` };
}

/** The file name of a sound that came from the server without one. */
export const storedFileName = (word: string): string => `${KEPT.recording}_${word}`;

/** The path for a file on the server; no two files get the same. */
export function cloudPath(word: string, now = Date.now(), random = Math.random()): string {
  const letters = word.replace(/[^\w\u4e00-\u9fa5]/g, '_');
  return `language-records/${now}_${random.toString(36).slice(2, 11)}_${letters}.mp3`;
}

/** All details that are stored with a recorded word, except the address of its sound. */
export const recordingWordData = (
  { word, frequency, inputWord, remark }: SpokenWord,
  { file, fileName, format, duration, isUploadedFile }: HeldSound,
  project: HandedOver,
  time: Date,
) => ({
  word: word.trim(),
  frequency,
  inputWord: inputWord.trim(),
  remark: remark.trim(),
  recordTime: time.toISOString(),
  duration,
  ethnic: project.ethnic || '',
  province: project.province || '',
  city: project.city || '',
  district: project.district || '',
  dialect: dialectName(project, KEPT.dialect),
  languageLevel: project.languageLevel || KEPT.native,
  quality: KEPT.quality,
  fileSize: file?.size ?? 0,
  sampleRate: 16000,
  channels: 1,
  format: format || 'mp3',
  isUploadedFile,
  originalFileName: fileName,
  standardPronunciation: '',
  dialectPronunciation: '',
  selectedFeatures: [],
  accent: '',
  specialFeatures: [],
});

export type RecordingWordData = ReturnType<typeof recordingWordData> & { audioUrl: string };
