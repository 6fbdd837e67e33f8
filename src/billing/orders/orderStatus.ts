/**
 * Turns an order's status into its Chinese title and whether it may be closed; an unlisted status
 * reads 待核对 and cannot be closed.
 */
const statuses: Record<string, { title: string; canClose?: true } | undefined> = {
  creating: { title: "创建中", canClose: true },
  pending: { title: "待支付", canClose: true },
  paid: { title: "已支付" },
  closed: { title: "已关闭" },
  expired: { title: "已过期", canClose: true },
  uncertain: { title: "结果待确认", canClose: true },
};

export const statusText = (status: string) => statuses[status]?.title ?? "待核对";

export const canClose = (status: string) => statuses[status]?.canClose === true;
