/** Where in the commerce edition a film was ordered. */
export interface LumoVideoEntry {
  toolId: number;
  templateId?: number;
}

/** Films of the commerce edition are read by its own tools. */
export function readLumoVideoEntry(_value: unknown): LumoVideoEntry {
  throw new Error("电商创作记录暂时无法核对，请在带货版查看");
}
