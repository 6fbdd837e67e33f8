import { PhotoUpload } from "@/paid/PhotoUpload";
import { profileId } from "../film/photoAvatarTool";
import type { PhotoAvatarDesk } from "./photoAvatarDesk";

/** Cover the page while a photo gets into the team's library: to be followed, or to speak itself. */
export function CharacterUploads({ desk }: { desk: PhotoAvatarDesk }) {
  const { film, character, ownPhoto } = desk;
  const page = { profileId, backLabel: "返回照片数字人" };

  /** Nothing may look as if the character were made after it. */
  function leaveReference() {
    character.photo.leave();
    character.photo.drop();
    character.steps.setError(new Error("已取消本次参考图选择，原上传仍可恢复"));
  }

  function leaveOwn() {
    ownPhoto.leave();
    film.steps.setError(new Error("已取消本次角色保存，原上传回执仍可恢复"));
  }

  return (
    <>
      <PhotoUpload
        {...page}
        flow={{ ...character, photo: { ...character.photo, leave: leaveReference } }}
        purpose="photo-avatar-character"
        title="添加参考图"
      />
      <PhotoUpload
        {...page}
        flow={{ ...film, photo: { ...ownPhoto, leave: leaveOwn } }}
        title="保存角色"
      />
    </>
  );
}
