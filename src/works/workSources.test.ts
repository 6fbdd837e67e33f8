import { addWork } from "@service/orders/workApi";
import { createService } from "@service/service";
import { toolIdOf } from "@service/works/workRows";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { workSources } from "./workSources";

jest.mock("@service/orders/workApi", () => {
  const { addWork } = jest.requireActual("@service/orders/workApi");
  return { addWork: jest.fn(addWork) };
});

/** All that the service can be paid for. */
function families(): ReturnType<typeof addWork> {
  createService({ now: Date.now });
  return jest.mocked(addWork).mock.results[0]?.value;
}

/** Voices, texts, and the ways to the films of stories and products. */
const withoutWorks = [
  "mobile/voice",
  "mobile/novel-plan",
  "mobile/novel-workflows/batch",
  "mobile/lumo-copy",
  "mobile/writing",
  "mobile/creation-script",
  "mobile/ppt-outline",
  "mobile/novel-story",
  "mobile/voice-writing",
  "mobile/link-text",
];

test("all that makes works has a source, and each of its tools a page to lead back to", async () => {
  const made = families().filter(({ path }) => !withoutWorks.includes(path));
  const known = new Set(workSources.map(({ path }) => path));
  expect(made.filter(({ path }) => !known.has(path))).toEqual([]);

  startPhone(createDevice(() => Response.json({})));
  const { createShell } = await import("@/app/shell/shell");
  const { openOriginalWork } = await import("@/app/shell/reopening");
  const shell = createShell("merged");
  for (const { tools } of made)
    for (const { name, title } of tools) {
      shell.store.setState({ loginState: "closed" });
      await openOriginalWork(shell, {
        teamId: 1,
        profileId: toolIdOf({ tool: JSON.stringify(name) }),
      });
      const { notice, loginState } = shell.store.getState();
      expect([title, notice, loginState]).toEqual([title, undefined, "form"]);
    }
});
