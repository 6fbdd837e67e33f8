import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { PageHeader } from "@/ui/PageHeader";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import type { Shell } from "../shell/shell";
import { changeTeam } from "../shell/teams";

/** Offers the user's teams to change to. */
export function TeamListPage({ shell }: { shell: Shell }) {
  const { store } = shell;
  const teams = useStore(store, ({ teamList }) => teamList);
  const current = useStore(store, ({ workspace }) => workspace?.teamId);
  const isBusy = useStore(store, ({ accountBusy, switchingTeam }) => accountBusy || switchingTeam);
  return (
    <>
      <PageHeader
        title="切换团队"
        backLabel="返回我的"
        onBack={() => store.setState({ teamList: undefined })}
      />
      <View style={styles.list}>
        {teams?.map(({ id, name }) => (
          <Pressable
            key={id}
            accessibilityRole="button"
            accessibilityLabel={name}
            aria-selected={id === current}
            disabled={isBusy}
            onPress={() => changeTeam(shell, id)}
            style={({ pressed }) => [styles.team, (isBusy || pressed) && styles.dimmed]}
          >
            <Text numberOfLines={2} style={styles.name}>
              {name}
            </Text>
            {id === current && <UIIcon name="check" size={20} color={orlim.primary} />}
          </Pressable>
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  list: { marginTop: 8, borderRadius: orlim.cardRadius, backgroundColor: orlim.surface },
  team: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 16,
  },
  dimmed: { opacity: 0.6 },
  name: { flex: 1, color: orlim.ink, fontSize: 16, lineHeight: 22 },
});
