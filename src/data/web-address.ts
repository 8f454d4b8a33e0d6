/** A stored link is opened only when it is one of these: others could run code in the application. */
export const isWebAddress = (link: string | undefined): link is string => /^https?:\/\//i.test(link ?? "");
