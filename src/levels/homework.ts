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

/** The text keys of what became of a homework. */
export const VERDICTS: Readonly<Record<string, { title: string; message?: string }>> = {
  pending: { title: 'homeworkStatusPending', message: 'homeworkPendingMessage' },
  approved: { title: 'homeworkStatusApproved', message: 'homeworkApprovedMessage' },
  rejected: { title: 'homeworkStatusRejected', message: 'homeworkRejectedMessage' },
};
