import { film } from "./film";
import { pictures, profile, sequence } from "./h264";

/** An MP4 film that is sent while it goes on. The names of the boxes are the standard's. */

const numbers = (...values: number[]) => {
  const buffer = Buffer.alloc(4 * values.length);
  values.forEach((value, index) => buffer.writeUInt32BE(value, 4 * index));
  return buffer;
};

const box = (type: string, ...content: Buffer[]): Buffer => {
  const size = content.reduce((sum, { length }) => sum + length, 8);
  return Buffer.concat([numbers(size), Buffer.from(type), ...content]);
};

/** Units of time in a second. */
const CLOCK = 1000;
const ONE = 0x10000;
const upright = [ONE, 0, 0, 0, ONE, 0, 0, 0, 0x40000000];

/** What the film is made of; `profile` and lengths are single bytes. */
const coding = box(
  "avcC",
  Buffer.from([1, ...profile, 0xff, 0xe1, 0, sequence.length]),
  sequence,
  Buffer.from([1, 0, pictures.length]),
  pictures,
);
const look = box(
  "avc1",
  numbers(0, 1, 0, 0, 0, 0, film.width * ONE + film.height, 72 * ONE, 72 * ONE, 0),
  Buffer.from([0, 1]),
  Buffer.alloc(32),
  Buffer.from([0, 24, 0xff, 0xff]),
  coding,
);
const samples = box(
  "stbl",
  box("stsd", numbers(0, 1), look),
  box("stts", numbers(0, 0)),
  box("stsc", numbers(0, 0)),
  box("stsz", numbers(0, 0, 0)),
  box("stco", numbers(0, 0)),
);
const media = box(
  "mdia",
  box("mdhd", numbers(0, 0, 0, CLOCK, 0, 0x55c40000)),
  box("hdlr", numbers(0, 0), Buffer.from("vide"), numbers(0, 0, 0), Buffer.alloc(1)),
  box(
    "minf",
    box("vmhd", numbers(1, 0, 0)),
    box("dinf", box("dref", numbers(0, 1), box("url ", numbers(1)))),
    samples,
  ),
);

export const mimeType = `video/mp4; codecs="avc1.${Buffer.from(profile).toString("hex")}"`;

/** The start of every film. */
export const opening = Buffer.concat([
  box("ftyp", Buffer.from("iso5"), numbers(0), Buffer.from("iso5avc1")),
  box(
    "moov",
    box("mvhd", numbers(0, 0, 0, CLOCK, 0, ONE, ONE * 0x100, 0, 0, ...upright, 0, 0, 0, 0, 0, 0, 2)),
    box(
      "trak",
      box("tkhd", numbers(3, 0, 0, 1, 0, 0, 0, 0, 0, 0, ...upright, film.width * ONE, film.height * ONE)),
      media,
    ),
    box("mvex", box("trex", numbers(0, 1, 1, 0, 0, 0))),
  ),
]);

interface Shown {
  /** Counts from 1. */
  place: number;
  /** In milliseconds since the opening. */
  time: number;
  duration: number;
  /** Another film can begin with it. */
  isWhole: boolean;
}

/** One picture of the film. */
export function piece(picture: Buffer, { place, time, duration, isWhole }: Shown): Buffer {
  const flags = isWhole ? 0x02000000 : 0x01010000;
  const size = picture.length + 4;
  const headWith = (offset: number) =>
    box(
      "moof",
      box("mfhd", numbers(0, place)),
      box(
        "traf",
        box("tfhd", numbers(0x020000, 1)),
        box("tfdt", numbers(0, time)),
        box("trun", numbers(0x000701, 1, offset, duration, size, flags)),
      ),
    );
  const head = headWith(headWith(0).length + 8);
  return Buffer.concat([head, box("mdat", numbers(picture.length), picture)]);
}
