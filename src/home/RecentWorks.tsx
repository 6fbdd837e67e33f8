/*
 * Decides what stands under the tools: the works drawn by the caller's recentWorks, or an empty
 * state with a reason. Works need an account, a team and the right to see them. Failing that, a
 * visitor is offered the login, and a member is told which right is missing.
 */
import { Fragment, type ReactNode } from "react";
import type { Product } from "@/core/products";
import { Button } from "@/ui/Button";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Section } from "@/ui/Section";

/** Whose works the short list of recent ones shows. */
interface WorksOwner {
  product: Product;
  accountId: string;
  teamId: number;
  onViewAll(): void;
}

export interface RecentWorksProps {
  /** Also while it is not read yet as whom. */
  isSignedIn?: boolean;
  accountId?: string;
  teamId?: number;
  product?: Product;
  canViewWorks: boolean;
  membershipActive?: boolean;
  onViewAll(): void;
  onLogin(): void;
  recentWorks(owner: WorksOwner): ReactNode;
}

/** The newest works of the team, or why there are none to see. */
export function RecentWorks(props: RecentWorksProps) {
  const { accountId, teamId, product = "merged", canViewWorks, onViewAll, recentWorks } = props;
  // Without word from the caller, a known account counts as signed in.
  const { isSignedIn = accountId !== undefined } = props;
  if (accountId && teamId && canViewWorks) {
    // A new key, such as merged:a:7, mounts the list afresh, so nothing one team's list holds is
    // carried into another's.
    const scope = `${product}:${accountId}:${teamId}`;
    return (
      <Fragment key={scope}>{recentWorks({ product, accountId, teamId, onViewAll })}</Fragment>
    );
  }
  return (
    <Section title="近期作品">
      {isSignedIn ? (
        <LibraryEmptyState
          title="还没有可查看的成片"
          description={missingRight(props.membershipActive)}
        />
      ) : (
        <>
          <LibraryEmptyState title="还没有成片哦" description="登录后，创作作品会保存在这里" />
          <Button kind="link" title="登录账号 ›" label="登录账号" onPress={props.onLogin} />
        </>
      )}
    </Section>
  );
}

function missingRight(membershipActive?: boolean) {
  // Must come first: undefined is falsy too and would otherwise read as a team without a
  // membership.
  if (membershipActive === undefined) return "正在读取团队创作权限";
  return membershipActive ? "当前成员暂无创作权限，请联系团队管理员" : "开通团队套餐，开始视频创作";
}
