import { getDocumentAsync } from "expo-document-picker";
import { File } from "expo-file-system";
import {
  type ImagePickerAsset,
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from "expo-image-picker";
import { Platform } from "react-native";
import { files } from "./files";
import { afterQuestion } from "./foreground";
import { randomUuid } from "./random";

export interface PickedFile {
  /** A copy of the user's file in one of the cache folders. */
  address: string;
  name?: string;
  /** The type that the system names, such as "image/png". */
  type?: string;
  /** In bytes. */
  size?: number;
  /** The content itself, which only a browser offers. */
  file?: Blob;
}

export interface PickedPicture extends PickedFile {
  width: number;
  height: number;
}

/** Nothing picked means that the user cancelled. */
export interface Pickers {
  pickPictures(options: { limit: number }): Promise<PickedPicture[]>;
  /** Lets the user choose a square part of it. */
  pickSquarePicture(): Promise<PickedPicture | null>;
  allowCamera(): Promise<boolean>;
  takePicture(): Promise<PickedPicture | null>;
  /** `types` such as "video/*". */
  pickDocument(types: string[]): Promise<PickedFile | null>;
}

const untouched: ImagePickerOptions = { mediaTypes: ["images"], quality: 1, exif: false };

export const pickers: Pickers = {
  pickPictures: async ({ limit }) => {
    const { assets } = await launchImageLibraryAsync({
      ...untouched,
      allowsMultipleSelection: true,
      selectionLimit: limit,
      orderedSelection: true,
    });
    return (assets ?? []).map(picture);
  },
  pickSquarePicture: async () => {
    const square: ImagePickerOptions = { ...untouched, allowsEditing: true, aspect: [1, 1] };
    const { assets } = await launchImageLibraryAsync(square);
    return assets?.[0] ? picture(assets[0]) : null;
  },
  allowCamera: async () => {
    const { granted } = await afterQuestion(requestCameraPermissionsAsync());
    // Up to Android 9, the camera also has to be allowed to leave its photo.
    if (!granted || Number(Platform.Version) >= 29) return granted;
    return (await afterQuestion(requestMediaLibraryPermissionsAsync(true))).granted;
  },
  takePicture: async () => {
    const { assets } = await launchCameraAsync(untouched);
    return assets?.[0] ? picture(assets[0]) : null;
  },
  pickDocument: async (types) => {
    const { assets } = await getDocumentAsync({ type: types, copyToCacheDirectory: false });
    const [asset] = assets ?? [];
    if (!asset) return null;
    const copy = await copyDocument(asset.uri, asset.name);
    return { ...copy, name: asset.name, type: asset.mimeType };
  },
};

/** The picker would copy a film itself, but stop the screen for as long as that takes. */
async function copyDocument(original: string, name: string) {
  const ending = name.slice(name.lastIndexOf(".") + 1 || name.length);
  const address = `${files.cache}DocumentPicker/${randomUuid()}.${encodeURIComponent(ending)}`;
  await files.copy(original, address);
  return { address, size: new File(address).size };
}

const picture = (asset: ImagePickerAsset): PickedPicture => ({
  address: asset.uri,
  name: asset.fileName ?? undefined,
  type: asset.mimeType,
  // Not every phone knows the size of its pictures.
  size: asset.fileSize || new File(asset.uri).size,
  width: asset.width,
  height: asset.height,
});
