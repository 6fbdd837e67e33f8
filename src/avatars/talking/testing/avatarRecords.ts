/**
 * Builds matching records for tests: a form with a film and a voice, the source measured from
 * them, and the priced binding. Numbers that depend on each other are derived from a few values,
 * so that the parts agree.
 */
const hash = "a".repeat(64);

/** Two files that fit each other, and the source that they are priced as. */
export function avatarRecords() {
  const file = { workspaceId: 1, parentId: 0, kind: "file", status: "ready" } as const;
  const video = { ...file, id: 1, name: "人物.mp4", size: 4000, mime: "video/mp4" };
  const audio = { ...file, id: 2, name: "配音.wav", size: 3000, mime: "audio/wav" };
  const size = { width: 720, height: 1280 };
  const samples = 240_000;
  // 240,000 samples at 24,000 a second make 10 seconds, and bytes comes to 480,044.
  const duration = samples / 24_000;
  const sound = { samples, duration, bytes: 2 * samples + 44, sha256: hash };
  const prints = { sha256: hash, durationMs: 8000 };
  // The audio replaces the 8000 ms of prints with its own 10,000, so its durationMs has to stand
  // after the spread. The longest output is the greater of 8 and 10, thus 10.
  const source = {
    profileId: 327,
    mode: 0,
    componentHash: hash,
    video: { kind: "video", fileId: 1, mime: video.mime, bytes: video.size, ...prints, ...size },
    audio: {
      kind: "audio",
      fileId: 2,
      mime: audio.mime,
      bytes: audio.size,
      ...prints,
      durationMs: Math.round(1000 * duration),
    },
    videoDetails: { ...size, durationUs: 8_000_000, fps: 25, codec: "h264", rotation: 0 },
    voice: {
      sampleRate: 24_000,
      channels: 1,
      format: "wav",
      ...sound,
      parts: [{ index: 0, startSample: 0, endSample: samples, ...sound }],
    },
    maxOutputSeconds: Math.max(8, duration),
  };
  const binding = { source, model: "videoretalk", mode: 0, points: 20, bucket: "aigc" };
  const form = { mode: 0, video, audio } as const;
  return { form, source, binding };
}
