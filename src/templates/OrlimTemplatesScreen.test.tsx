/*
 * Runs the template screen as a member or a guest would, through button names and visible texts.
 * openTemplates sets up the service, the session and the phone, then hands back helpers that act
 * on whichever view show() has rendered last. The place reported by onNavigation is stored between
 * renders, so an unmount followed by another show() continues where the user left.
 */
import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import { startPhone } from "@/platform/testing/phone";
import type { TemplatesNavigation } from "./templateBrowser";

const noodles = { id: 222056, title: "加班夜的一碗面" };

/** The screen of a member or a guest, which can be left and opened again. */
async function openTemplates(isGuest = false) {
  // Each call has its own service and session. The screen is imported only after startPhone and,
  // for a member, openApp have run. A guest has no scope, so accountId and teamId stay undefined.
  const service = newService();
  startPhone(signedInDevice(service, await newSession(service)));
  const scope = isGuest ? {} : await openApp();
  const tool = await import("@testing-library/react-native/pure");
  const { OrlimTemplatesScreen } = await import("./OrlimTemplatesScreen");
  const { act, fireEvent, render } = tool;
  let navigation: TemplatesNavigation | undefined;
  const heard = { onUse: jest.fn(), onCancelUse: jest.fn(), onFavorite: jest.fn() };

  async function show() {
    const view = render(
      <OrlimTemplatesScreen
        {...scope}
        {...heard}
        isOpening={false}
        navigation={navigation}
        onNavigation={(place) => {
          navigation = place;
        }}
        onFeature={jest.fn()}
        onMembership={jest.fn()}
      />,
    );
    // Lets effects and pending promises settle before the test looks for controls.
    await act(async () => {});
    return view;
  }
  const press = async (name: string) => {
    const control = await tool.screen.findByRole("button", { name });
    await act(async () => fireEvent.press(control));
  };
  const sees = (text: string | RegExp) => tool.screen.findByText(text);
  return {
    ...heard,
    press,
    sees,
    /** Waits until a control can be used. */
    offers: (name: string) => tool.screen.findByRole("button", { name, disabled: false }),
    show,
    /** As the shell does after the sign-in that a guest's tap asked for. */
    arrive: (place: TemplatesNavigation) => {
      navigation = place;
    },
  };
}

test("a favourite asked for before the sign-in is kept once, and not again after its removal", async () => {
  const guest = await openTemplates(true);
  await guest.show();
  await guest.press(noodles.title);
  await guest.press("收藏同款");
  // onFavorite gets the id and the place; the place must already point at the same template, or
  // the next opening would not show it.
  const [id, place] = guest.onFavorite.mock.lastCall ?? [];
  expect([id, place.detailId]).toEqual([noodles.id, noodles.id]);

  const { arrive, show, press, offers } = await openTemplates();
  arrive({ ...place, favoriteOnOpen: id });
  const first = await show();
  await offers("取消收藏同款");
  await press("取消收藏同款");
  await offers("收藏同款");
  // The second show() starts from the last place reported, which must no longer carry
  // favoriteOnOpen. Otherwise the favourite just removed would be added again.
  first.unmount();
  await show();
  await offers("收藏同款");
});

test("search, detail and use", async () => {
  const { show, press, sees, onUse } = await openTemplates();
  await show();
  await press("搜索同款");
  await press("换一换");
  await press("猫");
  await press("猫咪坐上露营车");
  await sees(/橘猫和露营车/);
  await press("创作同款");
  expect(onUse).toHaveBeenCalledWith(expect.objectContaining({ title: "猫咪坐上露营车" }));
});

test("whoever leaves a template no longer waits for its tool", async () => {
  const { show, press, onCancelUse } = await openTemplates();
  await show();
  await press(noodles.title);
  await press("创作同款");
  // Starting the tool must not cancel it; only the step back does.
  expect(onCancelUse).not.toHaveBeenCalled();
  await press("返回同款列表");
  expect(onCancelUse).toHaveBeenCalled();
});
