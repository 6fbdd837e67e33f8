import { randomInt } from "node:crypto";
import type { Database } from "../database";
import { refuse } from "../refusal";

export type Codes = ReturnType<typeof createCodes>;

const pause = 60_000;
const life = 5 * 60_000;
const attempts = 5;

/** The codes sent by SMS. No message leaves this machine: the control page shows them. */
export function createCodes(database: Database, now: () => number) {
  database.define(`
    create table if not exists codes (
      phone text not null, purpose text not null, code text not null,
      sent_at integer not null, attempts_left integer not null,
      primary key (phone, purpose)
    )`);

  /** Gives the seconds until the next code may be sent to this number for this purpose. */
  function send(phone: string, purpose: string): number {
    const last = database.find<{ sentAt: number }>("codes", { phone, purpose });
    const wait = last ? last.sentAt + pause - now() : 0;
    if (wait > 0) refuse(429, `验证码发送过于频繁，请 ${Math.ceil(wait / 1000)} 秒后再试`);
    const code = String(randomInt(1_000_000)).padStart(6, "0");
    database.replace("codes", {
      phone,
      purpose,
      code,
      sentAt: Math.floor(now() / 1000) * 1000,
      attemptsLeft: attempts,
    });
    return pause / 1000;
  }

  /**
   * Uses a code up, or refuses it. Call it outside `whole`: a wrong guess must count although the
   * operation is refused.
   */
  function accept(phone: string, purpose: string, code: string) {
    const isOpen = database.run(
      `update codes set attempts_left = attempts_left - 1
       where phone = ? and purpose = ? and attempts_left > 0 and sent_at > ?`,
      phone,
      purpose,
      now() - life,
    );
    if (!isOpen) refuse(400, "验证码已失效，请重新获取");
    const isRight = database.update("codes", { phone, purpose, code }, { attemptsLeft: 0 });
    if (!isRight) refuse(400, "验证码不正确，请核对后重试");
  }

  /** How the last code to this number stands. */
  function standing(phone: string, purpose: string) {
    const last = database.find<{ sentAt: number; attemptsLeft: number }>("codes", {
      phone,
      purpose,
    });
    if (!last) return undefined;
    const { sentAt, attemptsLeft } = last;
    return { retryAt: sentAt + pause, codeExpiresAt: sentAt + life, attemptsLeft };
  }

  const latest = (count: number) =>
    database.rows<{ phone: string; purpose: string; code: string; sentAt: number }>(
      `select phone, purpose, code, sent_at from codes
       order by sent_at desc, rowid desc limit ?`,
      count,
    );

  const latestOf = (phone: string) =>
    database.row<{ code: string }>(
      "select code from codes where phone = ? order by sent_at desc, rowid desc limit 1",
      phone,
    );

  return { send, accept, standing, latest, latestOf };
}
