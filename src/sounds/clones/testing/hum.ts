/** So many seconds of a silent recording, as small as one can be. */
export function hum(seconds: number): Uint8Array<ArrayBuffer> {
  const rate = 100;
  const file = Buffer.alloc(44 + seconds * rate, 128);
  file.write("RIFF");
  file.writeUInt32LE(file.length - 8, 4);
  file.write("WAVEfmt ", 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate, 28);
  file.writeUInt16LE(1, 32);
  file.writeUInt16LE(8, 34);
  file.write("data", 36);
  file.writeUInt32LE(file.length - 44, 40);
  return new Uint8Array(file);
}
