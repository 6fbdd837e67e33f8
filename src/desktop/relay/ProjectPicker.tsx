import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { ProjectCreateSheet } from "@/projects/ProjectCreateSheet";
import type { CapabilityPlace } from "@/projects/projectFields";
import type { ProjectName } from "@/projects/reloadProjectNames";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { ProjectReceiveButton, ProjectRenameButton, ProjectShareButton } from "./ProjectActions";

interface ProjectPickerProps extends CapabilityPlace {
  /** Nothing as long as nobody has told which there are. */
  projects?: ProjectName[];
  chosenId: string;
  disabled: boolean;
  /** What the search is called, where there is one. */
  searchLabel?: string;
  onChoose(project: ProjectName): void;
  /** Gets the projects as they are called now. */
  onNames(projects: ProjectName[]): void;
  /** Asks the desktop client for its projects again. */
  onReload?: { title?: string; disabled: boolean; press(): void };
  /** What is said when there is none. */
  emptyText?: string;
}

/** The user's projects on the desktop, with the ways to get more of them. */
export function ProjectPicker({ projects, chosenId, disabled, ...props }: ProjectPickerProps) {
  const { accountId, teamId, capabilityId, searchLabel, onChoose, onNames, onReload } = props;
  const { emptyText = "暂无可编辑项目，请在电脑版登记项目所属团队。" } = props;
  const place = { accountId, teamId, capabilityId };
  const [isCreating, setCreating] = useState(false);
  const [search, setSearch] = useState("");
  const found = projects?.filter(({ name }) => name.includes(search.trim())) ?? [];
  return (
    <View style={styles.column}>
      <View style={styles.ways}>
        <ProjectReceiveButton {...place} disabled={disabled} onNames={onNames} />
        <HeaderButton
          title="新建项目"
          label="手机新建项目"
          disabled={disabled}
          onPress={() => setCreating(true)}
        />
      </View>
      {searchLabel && (
        <Field label={searchLabel} placeholder="搜索项目" value={search} onChangeText={setSearch} />
      )}
      {found.length > 0 && (
        <Group>
          {found.map((project) => (
            <View key={project.id} style={styles.project}>
              <View style={styles.name}>
                <Row
                  title={project.name}
                  selected={project.id === chosenId}
                  disabled={disabled}
                  onPress={() => onChoose(project)}
                />
              </View>
              <ProjectShareButton {...place} project={project} disabled={disabled} />
              <ProjectRenameButton
                {...place}
                project={project}
                disabled={disabled}
                onNames={onNames}
              />
            </View>
          ))}
        </Group>
      )}
      {projects && found.length === 0 && (
        <Text kind="small" tone="muted">
          {projects.length === 0 ? emptyText : "没有名称相符的项目。"}
        </Text>
      )}
      {onReload && (
        <Button
          kind="link"
          title={onReload.title ?? "更新项目目录"}
          disabled={onReload.disabled}
          onPress={onReload.press}
        />
      )}
      {isCreating && (
        <ProjectCreateSheet
          {...place}
          onClose={() => setCreating(false)}
          onCreated={(project) => {
            setCreating(false);
            onChoose(project);
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.medium },
  ways: { flexDirection: "row", justifyContent: "space-between" },
  project: { flexDirection: "row", alignItems: "center", gap: spaces.medium, paddingRight: 16 },
  name: { flex: 1 },
});
