// The application with reloading on change, and the demo platform behind it.
import { randomBytes } from "node:crypto";
import { spawn } from "node:child_process";

const run = (args, env = {}) =>
  spawn(process.execPath, args, { stdio: "inherit", env: { ...process.env, ...env } });

const running = [
  run(["node_modules/tsx/dist/cli.mjs", "watch", "--clear-screen=false", "demo/main.ts"], {
    PORT: "4173",
    APP_ADDRESS: "http://localhost:5173/",
    // Signed-in browsers stay signed in when the platform restarts.
    PLATFORM_SECRET: randomBytes(32).toString("hex"),
  }),
  run(["node_modules/vite/bin/vite.js"]),
];
const stop = () => running.forEach((child) => child.kill());
running.forEach((child) => child.on("exit", stop));
process.on("SIGINT", stop);
process.on("SIGTERM", stop);
