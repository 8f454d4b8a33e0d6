// The application with reloading on change, and the demo platform behind it.
import { randomBytes } from "node:crypto";
import { spawn } from "node:child_process";

const port = Number(process.env.PORT || 5173);
const platformPort = String(port + 1);

const run = (args, env = {}) =>
  spawn(process.execPath, args, { stdio: "inherit", env: { ...process.env, ...env } });

const running = [
  run(["node_modules/tsx/dist/cli.mjs", "watch", "--clear-screen=false", "demo/main.ts"], {
    PORT: platformPort,
    APP_ADDRESS: `http://localhost:${port}/`,
    // Signed-in browsers stay signed in when the platform restarts.
    PLATFORM_SECRET: randomBytes(32).toString("hex"),
  }),
  run(["node_modules/vite/bin/vite.js", "--port", String(port), "--strictPort"], {
    PLATFORM_PORT: platformPort,
  }),
];
const stop = () => running.forEach((child) => child.kill());
running.forEach((child) => child.on("exit", stop));
process.on("SIGTERM", stop);
// Ctrl+C reaches both by itself, and a second signal would make the watcher complain.
process.on("SIGINT", () => running.forEach((child) => child.off("exit", stop)));
