import { expect, test } from "vitest";
import { plainText, readMarkup } from "./markup";

test.each([
  ["PM<sub>2.5</sub>", ["PM", { shape: "sub", pieces: ["2.5"] }], "PM2.5"],
  ["a < b & c > d", ["a < b & c > d"], "a < b & c > d"],
  ["&micro;g/m&sup3; &#8804; 5 &constructor;", ["µg/m³ ≤ 5 &constructor;"], "µg/m³ ≤ 5 &constructor;"],
  ["R&amp;D &quot;A&quot; &#x2264; 5", ['R&D "A" ≤ 5'], 'R&D "A" ≤ 5'],
  ["&lt;b&gt;", ["<b>"], "<b>"],
  ["Pump <A> <B>1</B>", ["Pump <A> ", { shape: "b", pieces: ["1"] }], "Pump <A> 1"],
  ["Depot <west><br><span>2</span>", ["Depot <west>", { shape: "br", pieces: [] }, "2"], "Depot <west> 2"],
  ["<b>x<i>y</b>z</i>", [{ shape: "b", pieces: ["x", { shape: "i", pieces: ["y"] }] }, "z"], "xyz"],
  ['<a href="javascript:alert(1)">up</a><img src=x onerror=alert(1)>', ["up"], "up"],
  ["1<script>alert(1)</script>2<scr<script></script>ipt>3", ["12", "3"], "123"],
])("%s", (text, pieces, plain) => {
  expect(readMarkup(text)).toEqual(pieces);
  expect(plainText(text)).toBe(plain);
});
