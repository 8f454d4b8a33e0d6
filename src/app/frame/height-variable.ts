/**
 * For the `ref` of what the frame puts above and below the pages: keeps its height in a style
 * variable, so that pages can fill the rest of the screen.
 */
export const heightVariable = (name: `--${string}`) => (element: HTMLElement) => {
  const { style } = document.documentElement;
  const observer = new ResizeObserver(() => style.setProperty(name, `${element.offsetHeight}px`));
  observer.observe(element);
  return () => {
    observer.disconnect();
    style.removeProperty(name);
  };
};
