import { createHmac, randomBytes } from "node:crypto";
import type { Database } from "../database";
import { sha256Of } from "../sha256";

/** Codes are worked out anew whenever they are shown. Only their digests are kept. */
export function createInviteCodes(database: Database) {
  database.define("create table if not exists invite_secret (secret text not null)");

  function secret(): string {
    const known = database.row<{ secret: string }>("select secret from invite_secret");
    if (known) return known.secret;
    const fresh = randomBytes(32).toString("hex");
    database.insert("invite_secret", { secret: fresh });
    return fresh;
  }

  return {
    /** The code of whatever this names: 48 hexadecimal digits. */
    codeOf: (name: string) =>
      createHmac("sha256", secret()).update(name).digest("hex").slice(0, 48),
    digestOf: (code: string) => sha256Of(code),
  };
}
