import { createCanvas, loadImage } from "@napi-rs/canvas";
import { writeFileSync } from "node:fs";
import { openEyes } from "./openCv";
import { expand } from "../retouching/expand";
async function main(){ await openEyes(); const [out,mode,...files]=process.argv.slice(2); const S=480,N=3; const sheet=createCanvas(N*S,Math.ceil(files.length/N)*S),p=sheet.getContext("2d"); p.imageSmoothingQuality="high";
 for(const [i,f] of files.entries()){ const im=await loadImage(f); const t=Date.now(); let W=im.width,H=im.height,l=0,t0=0; if(mode==="16:9"){ if(W*9>=H*16) H=Math.ceil(9*W/16); else W=Math.ceil(16*H/9); l=Math.round((W-im.width)/2); t0=Math.round((H-im.height)/2);} else if(mode==="9:16"){ if(W*16>=H*9) H=Math.ceil(16*W/9); else W=Math.ceil(9*H/16); l=Math.round((W-im.width)/2); t0=Math.round((H-im.height)/2);} else { W=Math.round(W*+mode!);H=Math.round(H*+mode!); l=Math.round((W-im.width)/2); t0=Math.round((H-im.height)/2); }
  const pic=expand(im,{width:W,height:H,left:l,top:t0}); console.log(f.split("/").pop(),pic.width,pic.height,Date.now()-t,"ms"); const s=Math.min(S/pic.width,S/pic.height); p.drawImage(pic,(i%N)*S,Math.floor(i/N)*S,pic.width*s,pic.height*s); }
 writeFileSync(out!,sheet.toBuffer("image/png")); process.exit(); }
main();
