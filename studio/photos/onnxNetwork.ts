import { isMainThread } from "node:worker_threads";
import { binding } from "onnxruntime-node/dist/binding";

type Session = InstanceType<typeof binding.InferenceSession>;

/** What a network takes and gives. The library's own kind refuses numbers from the sandbox of a test. */
class Values {
  readonly location = "cpu";
  constructor(
    readonly type: "float32",
    readonly data: Float32Array,
    readonly dims: readonly number[],
  ) {}
}

/** It tells of errors only. */
const quiet = 3;

/**
 * A small network. It is given the red of all dots, then the green, then the blue, then whatever else it wants to
 * know, and answers at once. It opens so quickly that it gives all of its memory back after each answer.
 */
export const onnxNetwork =
  (read: () => Buffer) =>
  (light: Float32Array, width: number, height: number): Float32Array => {
    const session = open(read());
    const [given, asked] = [session.inputMetadata[0]!.name, session.outputMetadata[0]!.name];
    const photo = new Values("float32", light, [1, light.length / (width * height), height, width]);
    const { data } = session.run({ [given]: photo }, { [asked]: null }, {})[asked]!;
    session.dispose();
    return data;
  };

function open(network: Buffer): Session {
  // A second time would end the process. The library remembers it, as a test loads this file anew.
  if (!binding.isReady) binding.initOrtOnce(quiet, Values, isMainThread);
  binding.isReady = true;
  const session = new binding.InferenceSession();
  // Other threads of the studio want to work as well, so its own wait without turning.
  const manners = {
    intraOpNumThreads: 3,
    enableCpuMemArena: true,
    extra: { session: { intra_op: { allow_spinning: "0" } } },
  };
  session.loadModel(network.buffer, network.byteOffset, network.length, manners);
  return session;
}
