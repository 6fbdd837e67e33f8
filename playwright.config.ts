import { defineConfig } from "@playwright/test";

export default defineConfig({
  testDir: "e2e",
  reporter: "list",
  fullyParallel: true,
  workers: 4,
  timeout: 120_000,
  // Films and pictures are made when they are first asked for.
  expect: { timeout: 20_000 },
  globalSetup: "./e2e/prepare.ts",
  use: { viewport: { width: 390, height: 844 } },
});
