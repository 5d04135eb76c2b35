import { t, type TextKey } from '@/i18n';
import type { RowOf } from '@/platform/functions';

/** A homework that a learner has handed in. */
export type Homework = RowOf<'homeworkService', 'getUserHomework'>;

/** Whether an id is that of a homework level, such as "node40-1-2". */
export const isHomeworkId = (id: string): boolean => /node\d+-\d+-\d+/.test(id);

/** The newest homework for a level in this language. `list` begins with the newest. */
export const findHomework = <One extends Pick<Homework, 'language' | 'nodeId'>>(
  list: readonly One[],
  language: string,
  nodeId: string,
): One | undefined => list.find((one) => one.nodeId === nodeId && one.language === language);

/** The standard comments that are stored with a verdict, and their text keys. */
const USUAL_COMMENTS = new Map<string, TextKey>([
  // eslint-disable-next-line no-restricted-syntax -- what is stored for an approval
  ['作业审核通过', 'homeworkApprovedComment'],
  // eslint-disable-next-line no-restricted-syntax -- what is stored for a rejection
  ['抄写不符合要求，请重新提交', 'homeworkRejectedComment'],
]);

/** Whether a comment only repeats what the verdict says. */
export const isUsualComment = (comment: string): boolean => USUAL_COMMENTS.has(comment);

/** A reviewer's comment; a standard one in the reader's language. */
export const commentToRead = (comment = ''): string => {
  const key = USUAL_COMMENTS.get(comment);
  return key ? t(key) : comment;
};

/** The text keys for each status of a homework. */
export const VERDICTS: Readonly<Record<string, { title: TextKey; message?: TextKey }>> = {
  pending: { title: 'homeworkStatusPending', message: 'homeworkPendingMessage' },
  approved: { title: 'homeworkStatusApproved', message: 'homeworkApprovedMessage' },
  rejected: { title: 'homeworkStatusRejected', message: 'homeworkRejectedMessage' },
};
