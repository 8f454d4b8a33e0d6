import { Refusal, type Service } from "./answers";
import type { Switches } from "./switches";

type Headers = Record<string, string>;

const errorCodes = { timeOut: -4, noNetwork: { android: -3, ios: -6 } };

/** As the plugin hands them on: all cookies in one text. */
function headersOf(reply: Response): Headers {
  const cookies = reply.headers.getSetCookie().join(", ");
  return { ...Object.fromEntries(reply.headers), ...(cookies && { "set-cookie": cookies }) };
}

interface Request {
  method: string;
  address: string;
  headers: Headers;
  body?: string;
  seconds: number;
  follows: boolean;
  responseType: string;
}

/** Requests of `cordova-plugin-advanced-http`. Its script keeps the cookies; the web view has none of them. */
export function httpClient(switches: Switches): Service {
  async function send({ method, address, headers, body, seconds, follows, responseType }: Request) {
    const reply = await fetch(address, {
      method,
      headers,
      body,
      redirect: follows ? "follow" : "manual",
      signal: AbortSignal.timeout(seconds * 1000),
    }).catch((error: Error) => {
      const isLate = error.name === "TimeoutError";
      const status = isLate ? errorCodes.timeOut : errorCodes.noNetwork[switches.platform];
      throw new Refusal({ status, error: error.message });
    });
    const content = Buffer.from(await reply.arrayBuffer());
    const answer = { status: reply.status, url: reply.url, headers: headersOf(reply) };
    if (!reply.ok) throw new Refusal({ ...answer, error: content.toString() });
    const isBinary = ["arraybuffer", "blob"].includes(responseType);
    return { ...answer, data: content.toString(isBinary ? "base64" : "utf8") };
  }

  const without =
    (method: string) =>
    (address: string, headers: Headers, _: number, seconds: number, follows: boolean, responseType: string) =>
      send({ method, address, headers, seconds, follows, responseType });

  const withBody =
    (method: string) =>
    (
      address: string,
      data: { text?: string },
      serializer: string,
      headers: Headers,
      _: number,
      seconds: number,
      follows: boolean,
      responseType: string,
    ) => {
      if (!["json", "utf8"].includes(serializer)) throw new Refusal({ status: -1, error: serializer });
      const body = serializer === "json" ? JSON.stringify(data) : data.text;
      return send({ method, address, headers, body, seconds, follows, responseType });
    };

  return {
    get: without("GET"),
    delete: without("DELETE"),
    head: without("HEAD"),
    post: withBody("POST"),
    put: withBody("PUT"),
    patch: withBody("PATCH"),
  };
}
