import type { Endpoint, ReplyState } from "@/data/requests/endpoint";
import type { Account } from "./accounts";
import "./areas";
import { watchChange } from "./change-log/writes";
import { bases, type Call, findServed } from "./serve";
import { accountOf } from "./sessions";

export const account = (login: string) => accountOf({ email_id: `${login}@demo.kelvra.example` })!;

/** Ids that aren't given are the caller's own client; a lone number is the path's only id. */
type Ids = number | object;

function prepare(user: Account, { method, path, service }: Endpoint, ids: Ids, body: object, query: string) {
  const idOf = (name: string) => (typeof ids === "number" ? ids : (ids as Record<string, unknown>)[name]);
  const filled = path.replace(/\{(\w+)\}/g, (_hole, name: string) => String(idOf(name) ?? user.client_id));
  const { params, ...served } = findServed(method, bases[service] + filled)!;
  const given = {
    params,
    body: body as Call["body"],
    user,
    query: new URLSearchParams(query),
    headers: {},
    setCookie() {},
  };
  return { ...served, given };
}

/** For tests: what an operation answers, without a network and without the change log. */
export function answerTo<Answer>(
  user: Account,
  operation: Endpoint<string, Answer>,
  ids: Ids = {},
  body = {},
  query = "",
) {
  const { handler, given } = prepare(user, operation, ids, body, query);
  return handler(given) as Answer;
}

/** The same as the server runs it: a change is logged. */
export async function callAs<Reply = ReplyState>(
  login: string,
  operation: Endpoint,
  ids: Ids = {},
  body = {},
  query = "",
) {
  const { endpoint, handler, given } = prepare(account(login), operation, ids, body, query);
  const logWhenDone = watchChange(endpoint, given);
  const reply = await handler(given);
  logWhenDone(reply as ReplyState);
  return reply as Reply & ReplyState;
}
