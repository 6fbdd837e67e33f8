import { getDocumentAsync } from "expo-document-picker";
import {
  type ImagePickerAsset,
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from "expo-image-picker";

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
  allowCamera: async () => (await requestCameraPermissionsAsync()).granted,
  takePicture: async () => {
    const { assets } = await launchCameraAsync(untouched);
    return assets?.[0] ? picture(assets[0]) : null;
  },
  pickDocument: async (types) => {
    const { assets } = await getDocumentAsync({ type: types, copyToCacheDirectory: true });
    const [asset] = assets ?? [];
    if (!asset) return null;
    return { address: asset.uri, name: asset.name, type: asset.mimeType, size: asset.size };
  },
};

const picture = (asset: ImagePickerAsset): PickedPicture => ({
  address: asset.uri,
  name: asset.fileName ?? undefined,
  type: asset.mimeType,
  size: asset.fileSize,
  width: asset.width,
  height: asset.height,
});
