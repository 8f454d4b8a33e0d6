/**
 * A text with all its digits as 0 to 9. The number pad of a phone has those of its keyboard's language:
 * whoever types "१२" in Marathi, "۱۲" in Persian or "١٢" in Arabic means 12.
 */
export const plainDigits = (text: string) =>
  text.replace(/\p{Nd}/gu, (digit) => {
    // Each script has its ten in a row.
    const code = digit.codePointAt(0)!;
    let zero = code;
    while (/\p{Nd}/u.test(String.fromCodePoint(zero - 1))) zero -= 1;
    return String((code - zero) % 10);
  });
