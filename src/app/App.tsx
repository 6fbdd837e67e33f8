import { SafeAreaProvider } from "react-native-safe-area-context";
import { readMobileProduct } from "@/core/products";
import { configuration } from "@/platform/configuration";
import { MobileApp } from "./MobileApp";

const product = readMobileProduct(configuration);

export const App = () => (
  <SafeAreaProvider>
    <MobileApp key={product} product={product} />
  </SafeAreaProvider>
);
