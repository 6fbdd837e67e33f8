import { createRemakeOrders } from "./remakeOrders";
import { createRemakeTasks } from "./remakeTasks";
import type { RemakeForm, RemakeTool } from "./remakeTool";

/** Reads and compares all that a tool and the service tell each other of a photo that is made anew. */
export const createRemakeRecords = <Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
  teamId: number,
) => ({ ...createRemakeOrders(tool, teamId), ...createRemakeTasks(tool, teamId) });

export type RemakeTask<Operation extends object> = ReturnType<
  ReturnType<typeof createRemakeTasks<RemakeForm, Operation>>["readTask"]
>;
