export const profileId = 327;

const mebibyte = 1024 * 1024;

/** How large the two files may be. */
export const mostBytes = { video: 300 * mebibyte, audio: 30 * mebibyte };
