import type { RequestState } from "@/core/net/accountClient";
import { Impossible } from "../studio/studio";

/** What the user is told when an operation is not carried out. */
export class Refusal extends Error {
  constructor(
    readonly status: 400 | 401 | 402 | 403 | 404 | 409 | 413 | 429 | 503,
    message: string,
    readonly requestState?: RequestState,
  ) {
    super(message);
  }
}

/** With a state it also tells whether the request was applied: phones drop or resend by it. */
export function refuse(
  status: Refusal["status"],
  message: string,
  requestState?: RequestState,
): never {
  throw new Refusal(status, message, requestState);
}

/** An error as the user may read it; none if it isn't meant for them. */
export function refusalOf(error: unknown): Refusal | undefined {
  if (error instanceof Impossible) return new Refusal(400, error.message);
  return error instanceof Refusal ? error : undefined;
}

/** In which words something is refused; nothing where it is done. Other errors stay what they are. */
export function refusalIn(act: () => unknown): string | undefined {
  try {
    act();
  } catch (error) {
    const refusal = refusalOf(error);
    if (!refusal) throw error;
    return refusal.message;
  }
}

/** What the first way leads to that isn't refused; the last one may refuse. */
export function firstOf<T>([way, ...others]: readonly (() => T)[], last: () => T): T {
  if (!way) return last();
  try {
    return way();
  } catch (error) {
    if (!refusalOf(error)) throw error;
    return firstOf(others, last);
  }
}
