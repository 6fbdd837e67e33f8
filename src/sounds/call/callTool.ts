/** What speaks with the user. */
export const realtimeModel = "qwen-audio-3.1-realtime-plus";

/** A call ends by itself after so many seconds. */
export const longestCall = 300;

/** Values in a second of what the user says, and of what is answered. Each has 16 bits. */
export const inputRate = 16_000;
export const outputRate = 24_000;

export const socketPath = "/api/account/mobile/realtime/stream";
export const socketProtocol = "tarvo-realtime-v1";
