/** Until when no further code can be asked for, and whether one can be asked for after that. */
export interface Resend {
  secondsLeft?: number;
  isOffered: boolean;
}

export const noResend: Resend = { isOffered: false };

const pauseAfter = (sends: number) => ({ 2: 20, 3: 30 })[sends] ?? 15;
/** After the third code the user has to begin again. */
const MOST_SENDS = 3;

export const resendText = (secondsLeft: number) => `Resend in : ${String(secondsLeft).padStart(2, "0")}s`;

/** Counts down from one code to the next. Starting it again ends the countdown that runs. */
export class ResendClock {
  private sends = 0;
  private timer?: ReturnType<typeof setInterval>;

  constructor(private readonly show: (resend: Resend, isOver: boolean) => void) {}

  startOver() {
    this.sends = 0;
  }

  start() {
    this.stop();
    this.sends += 1;
    const pause = pauseAfter(this.sends);
    const sentAt = Date.now();
    this.show({ secondsLeft: pause, isOffered: false }, false);
    this.timer = setInterval(() => {
      // People leave the app to read the code, and timers sleep meanwhile: the time itself counts.
      const secondsLeft = pause - Math.round((Date.now() - sentAt) / 1000);
      if (secondsLeft >= 0) return this.show({ secondsLeft, isOffered: false }, false);
      this.stop();
      this.show({ isOffered: this.sends < MOST_SENDS }, true);
    }, 1000);
  }

  stop() {
    clearInterval(this.timer);
  }
}
