let count = 0;

/** Files that are on their way, which may take minutes. What names them is saved only afterwards. */
export const countUploads = () => count;

export function asUpload<Answer>(answer: Promise<Answer>): Promise<Answer> {
  count++;
  return answer.finally(() => count--);
}
