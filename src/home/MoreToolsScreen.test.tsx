/*
 * Renders the screen with mocked callbacks and checks what a user can read and press. The cases
 * cover the reason shown in place of works, the works themselves, the lock while a target is
 * checked, and the entry that a tile hands over.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { MoreToolsScreen, type MoreToolsScreenProps } from "./MoreToolsScreen";

/**
 * The props come after the mocks, so a test can put in its own recentWorks; the mock of that name
 * in the returned calls is then unused.
 */
const show = (props: Partial<MoreToolsScreenProps>) => {
  const calls = {
    onOpen: jest.fn(),
    onFeature: jest.fn(),
    onViewAll: jest.fn(),
    onLogin: jest.fn(),
    recentWorks: jest.fn(),
  };
  render(<MoreToolsScreen canViewWorks={false} {...calls} {...props} />);
  return calls;
};

it.each([
  [{}, "登录后，创作作品会保存在这里"],
  [{ accountId: "a" }, "正在读取团队创作权限"],
  [{ accountId: "a", teamId: 1, membershipActive: false }, "开通团队套餐，开始视频创作"],
  [{ accountId: "a", teamId: 1, membershipActive: true }, "当前成员暂无创作权限，请联系团队管理员"],
])("says why there are no works: %j", (props, reason) => {
  show(props);
  expect(screen.getByText(reason)).toBeTruthy();
});

it("shows the works of those who may see them", () => {
  const recentWorks = ({ teamId }: { teamId: number }) => <Text>works of {teamId}</Text>;
  show({ accountId: "a", teamId: 7, canViewWorks: true, recentWorks });
  expect(screen.getByText("works of 7")).toBeTruthy();
});

it("opens nothing else while a target is being checked", () => {
  const { onOpen, onFeature, onLogin } = show({ checking: "AIGC" });
  expect(screen.getByText("核验套餐中…")).toBeTruthy();
  for (const name of ["AI绘图", "AI成片", "声音克隆", "脚本草稿"]) {
    fireEvent.press(screen.getByRole("button", { name }));
  }
  expect([...onOpen.mock.calls, ...onFeature.mock.calls]).toEqual([]);
  // Login still answers, because the screen doesn't pass checking on to the works below the tools.
  fireEvent.press(screen.getByRole("button", { name: "登录账号" }));
  expect(onLogin).toHaveBeenCalledTimes(1);
});

it("hands over the catalog's own entry, whatever its tile says", () => {
  const { onFeature } = show({});
  // The tile reads 智能解析 while the entry behind it is titled 爆款复刻. The label may stand on several
  // tiles, so the first is taken.
  const [tile] = screen.getAllByRole("button", { name: "智能解析" });
  fireEvent.press(tile);
  expect(onFeature).toHaveBeenCalledWith(expect.objectContaining({ id: 422, title: "爆款复刻" }));
});
