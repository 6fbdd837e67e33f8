import { RequestError } from "@/core/net/accountClient";
import { failAsUnreceived, neverArrived } from "./textRequests";

test.each([
  ["doesn't know the request", 404, "没有这次文案", true],
  ["doesn't take such requests at the moment", 404, "账号接口不存在", false],
  ["can't be reached behind its gateway", 404, "服务未返回可用结果（HTTP 404）", false],
  ["can't be reached behind a gateway with words of its own", 404, "Not Found", false],
  ["knows it and refuses", 403, "没有权限", false],
])("a service that %s", (_, status, message, isUnreceived) => {
  let failure: unknown;
  try {
    failAsUnreceived(new RequestError(message, status));
  } catch (error) {
    failure = error;
  }
  expect(neverArrived(failure)).toBe(isUnreceived);
});
