import { useStore } from "zustand";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { closePage } from "../shell/navigation";
import type { Shell } from "../shell/shell";
import { changeTeam } from "../shell/teams";

/** Offers the user's teams to change to. */
export function TeamListPage({ shell }: { shell: Shell }) {
  const teams = useStore(shell.store, ({ teamList }) => teamList);
  const current = useStore(shell.store, ({ scope }) => scope.teamId);
  return (
    <Group>
      {teams?.map(({ id, name }) => (
        <Row
          key={id}
          title={name}
          selected={id === current}
          onPress={() => (id === current ? closePage(shell) : changeTeam(shell, id))}
        />
      ))}
    </Group>
  );
}
