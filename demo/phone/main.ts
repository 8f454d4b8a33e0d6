import { startPlatform } from "../server";
import { startPhone } from "./phone";

const port = Number(process.env.PORT || 4180);
const platform = await startPlatform();
const phone = await startPhone({ platformPort: platform.port, port }).catch(
  (error: NodeJS.ErrnoException) => {
    if (error.code !== "EADDRINUSE") throw error;
    console.error(`Port ${port} is taken. Set PORT to another one.`);
    process.exit(1);
  },
);

console.log(`
The phone application is running in its container at ${phone.address}
Sign in as one of the accounts that README.md names. One-time codes are printed here.

Another phone, or what happens to this one:
  ${phone.address}set?platform=ios&notifications=refused    starts the application on such a phone
  ${phone.address}set?network=off                           opened in another tab: it happens while it runs
  ${phone.address}set?message=DG%20Started                  a push message, which the page's console tells
`);
