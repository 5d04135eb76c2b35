/**
 * Awaited answers can overtake each other. Each call of the returned function asks a new question
 * and gives a test whether it is still the last one; an answer to an older question is dropped.
 */
export function latest(): () => () => boolean {
  let last = 0;
  return () => {
    const mine = ++last;
    return () => mine === last;
  };
}
