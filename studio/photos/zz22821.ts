import { readFileSync } from "node:fs";
import { createEasel } from "../easel";
async function main(){ const e=createEasel(1); const rss=()=>Math.round(process.memoryUsage().rss/1e6)+"MB"; const P="/tmp/studio-photos/"; console.log("start",rss());
 const jobs:[string,any][]=[["people/sample6.jpg",{kind:"cutout"}],["people/sample6.jpg",{kind:"expand",width:2304,height:1844,left:192,top:153}],["old/audrey.jpg",{kind:"repair"}],["small.jpg",{kind:"sharpen"}],["people/audrey.jpg",{kind:"sharpen"}],["people/audrey.jpg",{kind:"edit",text:"把背景换成海边"}],["real/person.jpg",{kind:"edit",text:"去掉人"}],["rooms/apartment-225.jpg",{kind:"interior",scene:"卧室",wish:"新中式"}],["menu.jpg",{kind:"translation",from:"zh",to:"en"}],["menu.jpg",{kind:"translation",from:"zh",to:"en"}],["real/tomatoes.jpg",{kind:"details",text:"这是番茄"}],["people/audrey.jpg",{kind:"makeover",text:"形象分析"}]];
 for(const [f,change] of jobs){ const photo=readFileSync(P+f); let t=Date.now(); await e.draw({kind:"retouchable",photo,change} as any); const c=Date.now()-t; t=Date.now(); const out=await e.draw({kind:"retouch",photo,change} as any); console.log(f,change.kind,change.text??"","check",c,"make",Date.now()-t,"ms",Math.round(out.length/1024)+"kB",rss()); }
 await e.close(); process.exit(); }
main();
