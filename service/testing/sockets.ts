import { defineWebSocketHelper, WSContext, type WSEvents } from "hono/ws";
import type { Socket } from "@/platform/sockets";
import type { createService } from "../service";

/** For a service in the same process: hands the socket's events to `openSocket`. */
export const upgradeWebSocket = defineWebSocketHelper(({ env }, events) => {
  env.take(events);
  return new Response();
});

/** Opens a socket of a service that was made with the function above. */
export function openSocket(
  service: ReturnType<typeof createService>,
  address: string,
  protocols: string[],
): Socket {
  const joined: Parameters<Socket["addEventListener"]>[] = [];
  let readyState: 0 | 1 | 2 | 3 = 0;
  let events: WSEvents = {};

  /** A socket's other end hears of everything a moment later. */
  const tell = (name: string, data?: unknown) =>
    queueMicrotask(() => {
      for (const [type, listener] of joined) if (type === name) listener({ data });
    });

  function close() {
    if (readyState === 3) return;
    const wasOpen = readyState === 1;
    readyState = 3;
    tell("close");
    const event = { code: 1000, reason: "", wasClean: true };
    if (wasOpen) events.onClose?.(Object.assign(new Event("close"), event), server);
  }

  const server = new WSContext({ send: (data) => tell("message", data), close, readyState: 1 });

  async function open() {
    const headers = { Upgrade: "websocket", "Sec-WebSocket-Protocol": protocols.join(", ") };
    const take = (given: WSEvents) => {
      events = given;
    };
    const url = address.replace("wss:", "https:");
    await service.fetch(new Request(url, { headers }), { take });
    if (readyState === 3) return;
    if (!events.onOpen) {
      tell("error");
      return close();
    }
    readyState = 1;
    events.onOpen(new Event("open"), server);
  }
  open();

  return {
    get readyState() {
      return readyState;
    },
    bufferedAmount: 0,
    send: (data) => events.onMessage?.(new MessageEvent("message", { data }), server),
    close,
    addEventListener: (...listening) => void joined.push(listening),
  };
}
