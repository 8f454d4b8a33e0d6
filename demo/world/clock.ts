/** How many seconds pass in the demo world while one passes outside. */
export const speed = Math.max(Number(process.env.PLATFORM_SPEED) || 1, 0.001);

/** When this world began to be watched, in Unix seconds. */
export const startedAt = Math.floor(Date.now() / 1000);

/** The world's time in Unix seconds. */
export const now = () => Math.floor(startedAt + (Date.now() / 1000 - startedAt) * speed);

/** Milliseconds to wait outside until so many seconds have passed in the world. */
export const waitFor = (seconds: number) => (seconds * 1000) / speed;
