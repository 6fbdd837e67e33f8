import { secureStore } from "@/platform/secureStore";
import { demand } from "../records";
import { sessionKey } from "../storage/accountKeys";
import {
  isLocalAccountErased,
  sessionStorageOperation,
  withLocalAccountWrite,
} from "../storage/accountStorage";

interface MobileSession {
  /** Empty when signed out. */
  token: string;
  /** Empty until it is known whose token it is. */
  accountId: string;
  /** Moves with every sign-in and sign-out; an operation that finds it moved gives way. */
  revision: number;
}

export const session: MobileSession = { token: "", accountId: "", revision: 0 };

const listeners = new Set<() => void>();

/** Calls the listener when the service has rejected the session; gives a function that stops that. */
export function onSessionExpired(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export function sessionExpired() {
  for (const listener of [...listeners]) {
    try {
      listener();
    } catch {
      // One listener's failure must not keep the news from the others.
    }
  }
}

/** Gives whether a token is held. A sign-in or sign-out that began meanwhile wins. */
export async function restoreSession(): Promise<boolean> {
  const { revision } = session;
  const stored = await sessionStorageOperation(() => secureStore.read(sessionKey));
  if (session.revision !== revision) return session.token !== "";
  const token = stored ?? "";
  if (token !== session.token) session.accountId = "";
  session.token = token;
  return token !== "";
}

/** Clears the session if it still holds this token; gives whether it did. */
export const clearOriginalSession = (token: string): Promise<boolean> =>
  sessionStorageOperation(async () => {
    if (session.token !== token) return false;
    leaveSession();
    // Another window of the browser may have signed somebody else in.
    if ((await secureStore.read(sessionKey)) === token) await secureStore.remove(sessionKey);
    return true;
  });

export async function clearSession(): Promise<void> {
  session.revision += 1;
  await sessionStorageOperation(async () => {
    leaveSession();
    await secureStore.remove(sessionKey);
  });
}

function leaveSession() {
  session.token = "";
  session.accountId = "";
}

interface SignInReply {
  token: string;
  user: { id: string };
}

/**
 * Takes over the token of the sign-in that began at this revision. It is held in memory only once it
 * is stored; until then the previous one stays good.
 */
export async function adoptMobileSession({ token, user }: SignInReply, revision: number) {
  demand(token.length >= 32 && token.length <= 4096 && user.id !== "", "登录状态未建立，请重试");
  const demandNewest = () => demand(session.revision === revision, "已有更新的登录操作");
  let previous = { token: "", accountId: "" };
  let hasWritten = false;

  async function store() {
    demandNewest();
    previous = { ...session };
    hasWritten = true;
    await secureStore.write(sessionKey, token);
  }

  function commit() {
    demandNewest();
    session.token = token;
    session.accountId = user.id;
  }

  async function discard() {
    if (!hasWritten || (await secureStore.read(sessionKey)) !== token) return;
    const isGone = previous.accountId !== "" && (await isLocalAccountErased(previous.accountId));
    if (previous.token === "" || isGone) await secureStore.remove(sessionKey);
    else await secureStore.write(sessionKey, previous.token);
  }

  try {
    await withLocalAccountWrite(user.id, store, { commit, discard });
  } catch {
    throw new Error("无法安全保存登录状态，请保留当前登录后重试");
  }
}
