import type { Database } from "../database";
import type { Codes } from "./codes";

export type CodeRequests = ReturnType<typeof createCodeRequests>;

/** Codes for requests that phones journal: each sending has an id of its own and happens once. */
export function createCodeRequests(database: Database, codes: Codes) {
  database.define(`create table if not exists code_requests (
    request_id text not null, send_id text not null, phone text not null, purpose text not null,
    primary key (request_id, send_id)
  )`);

  const send = (requestId: string, sendId: string, phone: string, purpose: string) =>
    database.whole(() => {
      const isKnown = database.find("code_requests", { requestId, sendId });
      if (isKnown) return;
      codes.send(phone, purpose);
      database.insert("code_requests", { requestId, sendId, phone, purpose });
    });

  /** The last sending for a request, and how its code stands. */
  function last(requestId: string) {
    const sent = database.row<{ sendId: string; phone: string; purpose: string }>(
      `select send_id, phone, purpose from code_requests
       where request_id = ? order by rowid desc limit 1`,
      requestId,
    );
    const standing = sent && codes.standing(sent.phone, sent.purpose);
    if (!standing) return undefined;
    const { sendId, purpose } = sent;
    return { purpose, send: { requestId: sendId, delivery: "accepted" as const, ...standing } };
  }

  return { send, last };
}
