import { Text } from "@/ui/Text";

/** Stands below a request that the service never took up. */
export const UnsentNote = () => <Text kind="note">此操作未提交生成，也没有扣除算力。</Text>;
