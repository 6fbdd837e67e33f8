/** Its own types know only the way that answers later; this one answers at once. */
declare module "onnxruntime-node/dist/binding" {
  interface Values {
    type: "float32";
    dims: readonly number[];
    data: Float32Array;
  }
  class InferenceSession {
    readonly inputNames: string[];
    readonly outputNames: string[];
    loadModel(file: ArrayBuffer, start: number, size: number, options: object): void;
    run(
      given: Record<string, Values>,
      wanted: Record<string, null>,
      options: object,
    ): Record<string, Values>;
  }
  export const binding: { InferenceSession: typeof InferenceSession };
}
