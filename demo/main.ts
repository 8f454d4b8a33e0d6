import { execFileSync } from "node:child_process";
import { existsSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { accounts, DEMO_PASSWORD } from "./accounts";
import { customers } from "./customers";
import { built, startPlatform } from "./server";
import { assetsOf } from "./world/assets";

// `npm start` has built it, and `npm run dev` serves it elsewhere. Whoever starts this file alone needn't know that.
if (!process.env.BUILT && !process.env.APP_ADDRESS && !existsSync(built)) {
  const build = fileURLToPath(new URL("../scripts/build.ts", import.meta.url));
  execFileSync(process.execPath, [...process.execArgv, build, "demo/web"], { stdio: "inherit" });
}

const port = Number(process.env.PORT || 4173);
const { address: ownAddress } = await startPlatform({ port, host: process.env.HOST || "127.0.0.1" }).catch(
  (error: NodeJS.ErrnoException) => {
    if (error.code !== "EADDRINUSE") throw error;
    console.error(`Port ${port} is taken. Set PORT to another one.`);
    process.exit(1);
  },
);

// In development the application is served elsewhere, and hands on what the platform answers.
const address = process.env.APP_ADDRESS || ownAddress;
const width = Math.max(...accounts.map((account) => account.email.length));
console.log(`
Kelvra is running at ${address}

Sign in with any of these, password "${DEMO_PASSWORD}" (or ask for a one-time code: it is printed here):
${accounts.map(({ email, mobile_no, shows }) => `  ${email.padEnd(width)}  ${mobile_no}  ${shows}`).join("\n")}

The riders' rental store: ${address}store/open (and ${address}store/leave to come back)
`);

// Nobody has to wait for the largest fleet to come to life.
for (const customer of customers) assetsOf(customer);
