import { createLookout } from "./lookout";
import { Look } from "./photos/look";

test("nobody waits for a lookout that ended, and the next photo starts another", async () => {
  const lookout = createLookout();
  for (let time = 0; time < 2; time++) {
    const look = Look.of(new Uint8Array(4), "front");
    lookout.look(look.memory);
    await lookout.end();
    expect(() => look.wait()).toThrow("Nobody could look at the photo");
  }
});
