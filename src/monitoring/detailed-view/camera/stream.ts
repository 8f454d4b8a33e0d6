import { toAbsoluteUrl } from "@/data/requests/services";
import { settings } from "@/data/settings";
import { session } from "@/data/socket";
import { phone } from "@/phone";

/** Phones of one maker have a media source of their own, which looks after their battery. */
const Source =
  (globalThis as { ManagedMediaSource?: typeof MediaSource }).ManagedMediaSource ??
  (globalThis.MediaSource as typeof MediaSource | undefined);

export const canStream = Source !== undefined;

/** What cameras send; the proxy is told which of it this browser plays. */
const codecs = ["avc1.640029", "avc1.64002A", "avc1.640033", "hvc1.1.6.L153.B0", "mp4a.40.2"];

/** In seconds: what stays in memory, and how far the picture may be behind. */
const KEPT = 30;
const BEHIND = 2;
const RETRY_AFTER = 5000;
/** A slow camera may send a picture only every half minute. */
const LONGEST_SILENCE = 60_000;
/** Who looks elsewhere for no longer than this still has the film: a camera may take seconds to begin anew. */
const GLANCE = 30_000;

/** The first message to the proxy. Links hold cameras' passwords: no address may, since those are logged. */
interface Wanted {
  source: string;
  codecs: string[];
  /** From a phone, whose web view has no cookie to send. */
  s_token?: string;
}

/** The proxy's first message; the film follows in pieces of MP4. */
interface Coming {
  /** Such as `video/mp4; codecs="avc1.640029"`. */
  type?: string;
}

const proxyAddress = () =>
  (toAbsoluteUrl(settings.TW_STRING_REPLACE_IP_CAMERA_WEB_SOCKET_PATH) ?? "").replace(/^http/, "ws");

/**
 * Plays a camera's stream in a video element. No browser talks to cameras: a proxy does, and
 * hands on what they send. Whatever fails, the stream begins anew a little later.
 */
export class CameraStream {
  private media?: MediaSource;
  private socket?: WebSocket;
  private buffer?: SourceBuffer;
  private pieces: ArrayBuffer[] = [];
  private retry?: ReturnType<typeof setTimeout>;
  /** When nobody has watched it for long enough. */
  private endsAt = Infinity;

  constructor(
    private readonly video: HTMLVideoElement,
    private readonly link: string,
  ) {
    video.addEventListener("error", this.beginLater);
    document.addEventListener("visibilitychange", this.look);
    this.begin();
  }

  close() {
    this.video.removeEventListener("error", this.beginLater);
    document.removeEventListener("visibilitychange", this.look);
    this.leave();
    this.video.removeAttribute("src");
    this.video.load();
  }

  /** An hour of film is half a gigabyte: none for a page in the background. */
  private readonly look = () => {
    const { buffer, video } = this;
    if (!document.hidden) {
      if (Date.now() > this.endsAt) {
        this.leave();
        this.begin();
      }
      this.endsAt = Infinity;
      // Some watch it in a window of its own, or paused it to study a picture.
    } else if (document.pictureInPictureElement !== video && !(buffer && video.paused)) {
      this.endsAt = Date.now() + GLANCE;
    }
  };

  private readonly begin = () => {
    const media = new Source!();
    media.addEventListener("sourceopen", () => media === this.media && this.attempt(this.connect));
    this.media = media;
    this.video.src = URL.createObjectURL(media);
  };

  private readonly beginLater = () => {
    this.leave();
    this.retry = setTimeout(this.begin, RETRY_AFTER);
  };

  private leave() {
    clearTimeout(this.retry);
    URL.revokeObjectURL(this.video.src);
    const { socket } = this;
    this.media = this.socket = this.buffer = undefined;
    this.pieces = [];
    socket?.close();
  }

  private readonly connect = () => {
    const socket = new WebSocket(proxyAddress());
    socket.binaryType = "arraybuffer";
    socket.onopen = () => {
      const wanted: Wanted = {
        source: this.link,
        codecs: codecs.filter((codec) => Source!.isTypeSupported(`video/mp4; codecs="${codec}"`)),
        ...(phone.http && session()),
      };
      socket.send(JSON.stringify(wanted));
    };
    socket.onmessage = ({ data }: MessageEvent<string | ArrayBuffer>) => {
      if (socket !== this.socket) return;
      if (Date.now() > this.endsAt) return this.leave();
      // A line may die without a word, as while a laptop sleeps: the last picture would pass for a live one.
      clearTimeout(this.retry);
      this.retry = setTimeout(this.beginLater, LONGEST_SILENCE);
      if (typeof data === "string") this.attempt(() => this.prepare(JSON.parse(data) as Coming));
      else this.pieces.push(data);
      this.feed();
    };
    socket.onclose = () => socket === this.socket && this.beginLater();
    this.socket = socket;
  };

  /** A browser refuses what it can't play, or has no room for. */
  private attempt(action: () => void) {
    try {
      action();
    } catch {
      this.beginLater();
    }
  }

  private prepare({ type = "" }: Coming) {
    this.buffer = this.media!.addSourceBuffer(type);
    this.buffer.addEventListener("updateend", this.feed);
  }

  private readonly feed = () => {
    const { buffer } = this;
    if (buffer && !buffer.updating) this.attempt(() => this.feedOne(buffer));
  };

  private feedOne(buffer: SourceBuffer) {
    const { video } = this;
    const { buffered } = buffer;
    if (buffered.length > 0) {
      const [start, end] = [buffered.start(0), buffered.end(buffered.length - 1)];
      if (!video.paused && end - video.currentTime > BEHIND) video.currentTime = end - BEHIND / 4;
      if (end - start > KEPT) return buffer.remove(start, end - KEPT / 2);
    }
    const piece = this.pieces.shift();
    if (piece) buffer.appendBuffer(piece);
  }
}
