import { defineConfig } from "@playwright/test";

export default defineConfig({
  testDir: "e2e",
  reporter: "list",
  fullyParallel: true,
  workers: 2,
  // Films and pictures are really made, which takes its time on a busy machine.
  timeout: 400_000,
  // One that failed is tried once more, and told apart from those that passed at once.
  retries: 1,
  expect: { timeout: 120_000 },
  globalSetup: "./e2e/prepare.ts",
  use: { viewport: { width: 390, height: 844 } },
});
