import { createService } from "@service/service";
import { control } from "@service/testing/signIn";
import { session } from "@/core/session/session";
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import { createPhoneLoginFlow } from "./phoneLoginFlow";

const phone = "13655550123";

function openForm() {
  const service = createService({ now: Date.now });
  const device = createDevice((request) => service.fetch(request));
  connect(device);
  const flow = createPhoneLoginFlow();
  const lastCode = async () => (await control(service, `codes?phone=${phone}`)).code;
  return { device, flow, state: flow.store.getState, lastCode };
}

test("signs a new number in, one code a minute for each number", async () => {
  const { device, flow, state, lastCode } = openForm();
  flow.setPhone(`+${phone.slice(0, 3)} ${phone.slice(3)}9`);
  flow.toggleConsent();
  await Promise.all([flow.send(), flow.send(), flow.submit(() => {})]);
  expect([state().phone, state().notice]).toEqual([phone, "验证码已发送，请注意查收"]);
  await flow.send();
  flow.setPhone("13655550124");
  await flow.send();
  expect(device.calls.filter(({ name }) => name.includes("sms/send"))).toHaveLength(2);

  flow.setPhone(phone);
  flow.setCode(await lastCode());
  let account = "";
  await flow.submit(async () => {
    account = session.accountId;
  });
  expect([state().error, state().code, account]).toEqual(["", "", expect.stringMatching(/^ta/)]);
});

test.each([
  [false, "1365555012", "12345", "请先阅读并同意用户协议和隐私政策"],
  [true, "12655550123", "123456", "请输入有效的中国大陆手机号"],
  [true, phone, "12345", "请输入 6 位验证码"],
])(
  "with consent %s, number %s and code %s nothing is sent",
  async (consent, number, code, error) => {
    const { device, flow, state } = openForm();
    if (consent) flow.toggleConsent();
    flow.setPhone(number);
    flow.setCode(code);
    await flow.submit(() => {});
    expect([state().error, state().running, device.calls]).toEqual([error, undefined, []]);
  },
);
