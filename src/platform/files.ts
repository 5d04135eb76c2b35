interface Choice {
  /** File types or endings, as the `accept` attribute takes them. */
  accept: string;
  multiple?: boolean;
}

/** Lets the user choose files of his device; none when he changes his mind. */
export const chooseFiles = ({ accept, multiple = false }: Choice): Promise<File[]> =>
  new Promise((resolve) => {
    const input = document.createElement('input');
    Object.assign(input, { type: 'file', accept, multiple, hidden: true });
    input.onchange = input.oncancel = () => {
      resolve([...(input.files ?? [])]);
      input.remove();
    };
    // Some phones forget a file field outside the page while the camera is open.
    document.body.append(input);
    input.click();
  });
