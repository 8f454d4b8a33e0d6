import { accounts, DEMO_PASSWORD } from "./accounts";
import { customers } from "./customers";
import { startPlatform } from "./server";
import { assetsOf } from "./world/assets";

const port = Number(process.env.PORT || 4173);
const { address } = await startPlatform({ port, host: process.env.HOST || "127.0.0.1" }).catch(
  (error: NodeJS.ErrnoException) => {
    if (error.code !== "EADDRINUSE") throw error;
    console.error(`Port ${port} is taken. Set PORT to another one.`);
    process.exit(1);
  },
);

const width = Math.max(...accounts.map((account) => account.email.length));
console.log(`
Kelvra is running at ${process.env.APP_ADDRESS || address}

Sign in with any of these, password "${DEMO_PASSWORD}" (or ask for a one-time code: it is printed here):
${accounts.map(({ email, mobile_no, shows }) => `  ${email.padEnd(width)}  ${mobile_no}  ${shows}`).join("\n")}

The riders' rental store: ${address}store/open (and ${address}store/leave to come back)
`);

// Nobody has to wait for the largest fleet to come to life.
for (const customer of customers) assetsOf(customer);
