/** Reads rows of "sign = text", for words in which the sign is found, below the "# heading" that they belong to. */
export const signedRows = (written: string, readSign = (sign: string) => sign) =>
  written
    .split(/^# ?/m)
    .slice(1)
    .flatMap((block) => {
      const [of = "", ...rows] = block.trimEnd().split("\n");
      return rows.map((row) => {
        const [sign = "", text = ""] = row.split(" = ");
        return { of, sign: new RegExp(readSign(sign)), text };
      });
    });
