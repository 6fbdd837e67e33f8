import { addFile } from "@service/testing/addFile";
import { quickPainter } from "@/paid/testing/quickPainter";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";

testPaidOnce("a cut-out", {
  /** A result is as large as its photo. */
  async stock(...team) {
    const change = { kind: "cutout" } as const;
    const content = await quickPainter.draw({ kind: "retouch", photo: new Uint8Array(), change });
    return addFile(...team, { name: "鞋.png", content: Uint8Array.from(content) });
  },
  async open(member) {
    const { createCutoutFlow } = await import("./cutoutFlow");
    return createCutoutFlow(member);
  },
  fill: (flow, photo) => flow.selectFile(photo),
  giveUp: (flow) => flow.next(),
  finish: (flow) => flow.next(),
});
