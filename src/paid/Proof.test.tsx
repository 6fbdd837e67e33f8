import { control } from "@service/testing/signIn";
import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";

const service = newService();

test.each([
  ["a service that has none leaves the price alone", 404, 0],
  ["one that didn't come can be asked for again", 503, 1],
])("%s", async (_, status, retries) => {
  startPhone(signedInDevice(service, await newSession(service)));
  await openApp();
  const fault = { method: "POST", path: "mobile/proof", times: 1, kind: "status", status };
  await control(service, "faults", fault);
  const { render, waitFor } = await import("@testing-library/react-native/pure");
  const { Proof } = await import("./Proof");
  const view = render(<Proof quoteToken="token" kind="picture" />);
  await waitFor(() => expect(view.queryByLabelText("正在准备小样")).toBeNull());
  expect(view.queryAllByRole("button", { name: "重新取小样" })).toHaveLength(retries);
  expect(view.toJSON() === null).toBe(retries === 0);
  view.unmount();
});
