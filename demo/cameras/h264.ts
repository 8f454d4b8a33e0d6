import { columns, rows } from "./film";

/**
 * The plainest film that every player of H.264 shows: squares are stored as they are, and those
 * that stay the same are left out. Names in capitals are the standard's.
 */

/** Two zeros and a small number would look like the start of another unit. */
function safe(bytes: readonly number[]): Buffer {
  const written: number[] = [];
  for (const byte of bytes) {
    if (byte <= 3 && written.slice(-2).join() === "0,0") written.push(3);
    written.push(byte);
  }
  return Buffer.from(written);
}

/** Writes numbers bit by bit. */
class Bits {
  private readonly parts: Uint8Array[] = [];
  private bytes: number[] = [];
  private free = 0;

  fixed(value: number, length: number): this {
    for (let bit = length - 1; bit >= 0; bit--) {
      if (this.free === 0) this.free = this.bytes.push(0) && 8;
      this.free--;
      this.bytes[this.bytes.length - 1]! |= ((value >> bit) & 1) << this.free;
    }
    return this;
  }

  /** Small numbers take few bits (Exp-Golomb). */
  short(...values: number[]): this {
    for (const value of values) {
      const length = Math.floor(Math.log2(value + 1));
      this.fixed(0, length).fixed(value + 1, length + 1);
    }
    return this;
  }

  /** Whole bytes, none of which is zero. */
  points(square: Uint8Array): this {
    this.parts.push(safe(this.bytes), square);
    this.bytes = [];
    this.free = 0;
    return this;
  }

  unit(): Buffer {
    this.fixed(1, 1);
    return Buffer.concat([...this.parts, safe(this.bytes)]);
  }
}

const unitOf = (type: number) => new Bits().fixed(type, 8);

/** Constrained baseline profile, level 3.1. */
export const profile = [0x42, 0xc0, 0x1f] as const;

export const sequence = unitOf(0x67)
  .fixed((profile[0] << 16) | (profile[1] << 8) | profile[2], 24)
  .short(0, 0, 2, 1) // ids; pictures come in the order in which they are shown, and follow one other
  .fixed(0, 1)
  .short(columns - 1, rows - 1)
  .fixed(0b1100, 4)
  .unit();

export const pictures = unitOf(0x68)
  .short(0, 0)
  .fixed(0, 2)
  .short(0, 0, 0)
  .fixed(0, 3)
  .short(0, 0, 0)
  .fixed(0b100, 3)
  .unit();

/** Kinds of pictures; a stored square (I_PCM) has another number in each. */
const ONLY_STORED = { kind: 7, stored: 25 };
const STORED_OR_SAME = { kind: 5, stored: 30 };

/** A picture, whole or as it differs from the one before; `number` counts since the last whole one. */
export function encode(squares: Uint8Array[], number: number, before?: Uint8Array[]): Buffer {
  const { kind, stored } = before ? STORED_OR_SAME : ONLY_STORED;
  const bits = unitOf(before ? 0x61 : 0x65)
    .short(0, kind, 0)
    .fixed(number % 16, 4);
  if (before) bits.fixed(0, 3);
  else bits.short(0).fixed(0, 2);
  bits.short(0, 1); // no smoothing between squares

  let same = 0;
  squares.forEach((square, index) => {
    if (before && Buffer.compare(square, before[index]!) === 0) {
      same++;
      return;
    }
    if (before) bits.short(same);
    bits.short(stored).points(square);
    same = 0;
  });
  if (same > 0) bits.short(same);
  return bits.unit();
}
