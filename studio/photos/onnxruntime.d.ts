/** Its own types know only the way that answers later; this one answers at once. */
declare module "onnxruntime-node/dist/binding" {
  interface Values {
    readonly type: "float32";
    readonly data: Float32Array;
    readonly dims: readonly number[];
    readonly location: "cpu";
  }
  class InferenceSession {
    readonly inputMetadata: readonly { name: string }[];
    readonly outputMetadata: readonly { name: string }[];
    loadModel(file: ArrayBufferLike, start: number, size: number, options: object): void;
    run(
      given: Record<string, Values>,
      wanted: Record<string, null>,
      options: object,
    ): Record<string, Values>;
    dispose(): void;
  }
  export const binding: {
    InferenceSession: typeof InferenceSession;
    /** Gets what it makes its results with. */
    initOrtOnce(
      logLevel: number,
      Result: new (type: "float32", data: Float32Array, dims: readonly number[]) => Values,
      isMainThread: boolean,
    ): void;
    /** Ours: a second `initOrtOnce` in the same thread would end the process. */
    isReady?: true;
  };
}
