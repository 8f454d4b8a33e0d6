import { once } from "es-toolkit";

/** Calling codes by ISO country code. Of countries that share a code the first one stands for it. */
const table =
  "us1 ca1 ru7 kz7 eg20 za27 gr30 nl31 be32 fr33 es34 hu36 it39 va39 ro40 ch41 at43 gb44 gg44 im44 je44 dk45 " +
  "se46 no47 sj47 pl48 de49 pe51 mx52 cu53 ar54 br55 cl56 co57 ve58 my60 au61 cx61 cc61 id62 ph63 nz64 sg65 " +
  "th66 jp81 kr82 vn84 cn86 tr90 in91 pk92 af93 lk94 mm95 ir98 ss211 ma212 eh212 dz213 tn216 ly218 gm220 " +
  "sn221 mr222 ml223 gn224 ci225 bf226 ne227 tg228 bj229 mu230 lr231 sl232 gh233 ng234 td235 cf236 cm237 " +
  "cv238 st239 gq240 ga241 cg242 cd243 ao244 gw245 io246 ac247 sc248 sd249 rw250 et251 so252 dj253 ke254 " +
  "tz255 ug256 bi257 mz258 zm260 mg261 re262 yt262 zw263 na264 mw265 ls266 bw267 sz268 km269 sh290 er291 " +
  "aw297 fo298 gl299 gi350 pt351 lu352 ie353 is354 al355 mt356 cy357 fi358 ax358 bg359 lt370 lv371 ee372 " +
  "md373 am374 by375 ad376 mc377 sm378 ua380 rs381 me382 xk383 hr385 si386 ba387 mk389 cz420 sk421 li423 " +
  "fk500 bz501 gt502 sv503 hn504 ni505 cr506 pa507 pm508 ht509 gp590 bl590 mf590 bo591 gy592 ec593 gf594 " +
  "py595 mq596 sr597 uy598 cw599 bq599 tl670 nf672 bn673 nr674 pg675 to676 sb677 vu678 fj679 pw680 wf681 " +
  "ck682 nu683 ws685 ki686 nc687 tv688 pf689 tk690 fm691 mh692 kp850 hk852 mo853 kh855 la856 bd880 tw886 " +
  "mv960 lb961 jo962 sy963 iq964 kw965 sa966 ye967 om968 ps970 ae971 il972 bh973 qa974 bt975 mn976 np977 " +
  "tj992 tm993 az994 ge995 kg996 uz998 " +
  "bs1242 bb1246 ai1264 ag1268 vg1284 vi1340 ky1345 bm1441 gd1473 tc1649 jm1876 ms1664 mp1670 gu1671 as1684 " +
  "sx1721 lc1758 dm1767 vc1784 pr1787 do1809 tt1868 kn1869";

const codes = new Map(table.split(" ").map((entry) => [entry.slice(0, 2), entry.slice(2)]));

export const callingCode = (country: string) => codes.get(country.toLowerCase()) ?? "";

/** The country whose code a full number begins with: the given one if it fits, else the longest match. */
export function countryOf(digits: string, likely: string): string | undefined {
  const fits = (country: string) => Boolean(callingCode(country)) && digits.startsWith(callingCode(country));
  const found = [...codes.keys()]
    .filter(fits)
    .reduce<string | undefined>(
      (best, country) => (best && callingCode(best).length >= callingCode(country).length ? best : country),
      undefined,
    );
  return found && fits(likely) && callingCode(likely).length >= callingCode(found).length ? likely : found;
}

/** Countries by name, in the phone's language. */
export const countryNames = once(() => {
  const names = new Intl.DisplayNames(undefined, { type: "region" });
  return [...codes.keys()]
    .map((country) => ({ country, name: names.of(country.toUpperCase()) ?? country.toUpperCase() }))
    .sort((one, other) => one.name.localeCompare(other.name));
});
