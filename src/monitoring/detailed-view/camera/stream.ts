import { toAbsoluteUrl } from "@/data/requests";
import { settings } from "@/data/settings";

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

/** What the proxy says between the pieces of the film. */
interface Said {
  type?: string;
  value?: string;
}

function addressOf(link: string): string {
  const address = toAbsoluteUrl(settings.TW_STRING_REPLACE_IP_CAMERA_WEB_SOCKET_PATH) ?? "";
  return `${address.replace(/^http/, "ws")}?src=${encodeURIComponent(link)}`;
}

/**
 * Plays a camera's stream in a video element. A proxy between browser and camera turns it into
 * pieces of MP4, in the way of go2rtc: told what the browser plays, it answers with what it will
 * send. Whatever fails, the stream begins anew a little later.
 */
export class CameraStream {
  private socket?: WebSocket;
  private buffer?: SourceBuffer;
  private pieces: ArrayBuffer[] = [];
  private retry?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly video: HTMLVideoElement,
    private readonly link: string,
  ) {
    video.addEventListener("error", this.beginLater);
    this.begin();
  }

  close() {
    this.video.removeEventListener("error", this.beginLater);
    this.leave();
    this.video.removeAttribute("src");
    this.video.load();
  }

  private readonly begin = () => {
    const media = new Source!();
    const address = URL.createObjectURL(media);
    media.addEventListener("sourceopen", () => this.connect(media), { once: true });
    this.video.src = address;
  };

  private readonly beginLater = () => {
    this.leave();
    this.retry = setTimeout(this.begin, RETRY_AFTER);
  };

  private leave() {
    clearTimeout(this.retry);
    URL.revokeObjectURL(this.video.src);
    const { socket } = this;
    this.socket = this.buffer = undefined;
    this.pieces = [];
    socket?.close();
  }

  private connect(media: MediaSource) {
    const socket = new WebSocket(addressOf(this.link));
    socket.binaryType = "arraybuffer";
    socket.onopen = () => {
      const played = codecs.filter((codec) => Source!.isTypeSupported(`video/mp4; codecs="${codec}"`));
      socket.send(JSON.stringify({ type: "mse", value: played.join() }));
    };
    socket.onmessage = ({ data }: MessageEvent<string | ArrayBuffer>) => {
      if (socket !== this.socket) return;
      try {
        if (typeof data === "string") this.prepare(media, JSON.parse(data) as Said);
        else this.pieces.push(data);
        this.feed();
      } catch {
        this.beginLater();
      }
    };
    socket.onclose = () => socket === this.socket && this.beginLater();
    this.socket = socket;
  }

  private prepare(media: MediaSource, { type, value = "" }: Said) {
    if (type !== "mse") return;
    this.buffer = media.addSourceBuffer(value);
    this.buffer.addEventListener("updateend", this.feed);
  }

  private readonly feed = () => {
    const { buffer, video } = this;
    if (!buffer || buffer.updating) return;
    if (buffer.buffered.length > 0) {
      const [start, end] = [buffer.buffered.start(0), buffer.buffered.end(buffer.buffered.length - 1)];
      if (!video.paused && end - video.currentTime > BEHIND) video.currentTime = end - BEHIND / 4;
      if (end - start > KEPT) return buffer.remove(start, end - KEPT / 2);
    }
    const piece = this.pieces.shift();
    if (piece) buffer.appendBuffer(piece);
  };
}
