/** Bytes as the text that writers of files take: one letter for each. */
export function binaryText(bytes: Uint8Array): string {
  let text = "";
  // More arguments than this are too many for some web views.
  for (let at = 0; at < bytes.length; at += 32_768) {
    text += String.fromCharCode(...bytes.subarray(at, at + 32_768));
  }
  return text;
}
