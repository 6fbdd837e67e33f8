import { initialWindowMetrics, SafeAreaProvider } from "react-native-safe-area-context";
import { readMobileProduct } from "@/core/products";
import { configuration } from "@/platform/configuration";
import { MobileScrollStyle } from "@/platform/MobileScrollStyle";
import { AndroidUpdateNotice } from "./AndroidUpdateNotice";
import { MobileApp } from "./MobileApp";

const product = readMobileProduct(configuration);

export const App = () => (
  <SafeAreaProvider initialMetrics={initialWindowMetrics}>
    <MobileApp key={product} product={product} />
    <MobileScrollStyle />
    <AndroidUpdateNotice />
  </SafeAreaProvider>
);
