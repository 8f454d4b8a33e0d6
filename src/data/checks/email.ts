const atom = String.raw`[^<>()[\]\\.,;:\s@"]+`;
const localPart = String.raw`(${atom}(\.${atom})*|".+")`;
const numericDomain = String.raw`\[\d{1,3}(\.\d{1,3}){3}\]`;
const namedDomain = String.raw`([a-zA-Z\d-]+\.)+[a-zA-Z]{2,}`;
const emailAddress = new RegExp(`^${localPart}@(${numericDomain}|${namedDomain})$`);

export const isEmailAddress = (text = ""): boolean => emailAddress.test(text);
