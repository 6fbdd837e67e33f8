import type { Piece } from "../../../studio/studio";

/** Whoever is in it is somewhere. */
const isRidden = (text: string) => /[车船艇]$|飞机|地铁|轮渡/.test(text);

/** Of an unknown word its last sign tells what it is: "军大衣", "假牙". */
export const isThing = ({ tag, text, meaning }: Piece) =>
  !isRidden(text) &&
  !/台阶|楼梯/.test(text) &&
  (/^(?:thing|clothing)$/.test(meaning?.kind ?? "") ||
    (/^(?:[nvi]|$)/.test(tag) &&
      /[衣帽鞋包箱盒杯碗刀笔灯伞椅桌床被镜锅壶缸罐篮本票证牌机针锁牙枕扇石头信书柬片记]$/.test(
        text,
      ) &&
      !/person|animal|body|place/.test(meaning?.kind ?? "")));
