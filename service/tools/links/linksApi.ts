import * as v from "valibot";
import { quoteToken, reader, uuid } from "@/core/records";
import { isStoryLinkProfile, textLinkProfiles } from "@/links/linkContext";
import type { Account } from "../../account/accounts";
import { idNumber, type Operations } from "../../operations";
import { demandOwn } from "../../orders/tasks";
import type { TasksOf, ToolParts, ToolRow } from "../../orders/toolRow";
import { refuse } from "../../refusal";
import { forMembers } from "../../teams/forMembers";
import { createLinkSources, type LinkSources } from "./linkSources";
import { linkWords } from "./linkWords";

interface Parts extends ToolParts {
  links: LinkSources;
  tasksOf: TasksOf;
}

const request = { teamId: idNumber, requestId: uuid };
const readTeam = reader(v.object({ teamId: idNumber }), "请选择团队");
const readRequest = reader(v.object(request), "请求编号无效");
const readLink = reader(
  v.object({
    ...request,
    profileId: v.number(),
    purpose: v.picklist(["audio", "text"]),
    url: v.pipe(v.string(), v.url(), v.startsWith("https://")),
  }),
  "视频链接无法读取，请重新粘贴",
);
const readPaid = reader(v.object({ ...request, quoteToken }), "请求编号无效");

/** The sound and the words of a video that a link leads to. */
export function linkTools(parts: ToolParts): ToolRow[] {
  const links = createLinkSources(parts);
  return [
    linkWords(links),
    (operations, tasksOf) => addLinks(operations, { ...parts, links, tasksOf }),
  ];
}

/** What phones ask for on the way from a link to the sound or the words of its video. */
function addLinks({ get, post }: Operations, parts: Parts) {
  const { database, links, quotes, store, tasksOf, teams } = parts;
  const path = "mobile/link-text";

  const ofMember = forMembers(teams);

  post("mobile/link-audio/submit", readLink, (link, account) => {
    teams.demandEntry(account.id, link.teamId, ["AIGC"]);
    return links.submit(account, link);
  });
  post("mobile/link-audio/cancel", readLink, ofMember(links.cancel));
  get("mobile/link-audio/requests/:requestId", readRequest, ofMember(links.read));

  get(
    `${path}/options`,
    readTeam,
    ofMember((_, { teamId }) => ({
      teamId,
      profiles: textLinkProfiles.filter(isStoryLinkProfile),
      ready: true,
    })),
  );

  const wordsOf = tasksOf(path).read;

  /** An order that never arrived is closed with its price, so that phones know it again. */
  function cancel(account: Account, input: ReturnType<typeof readPaid>) {
    const { teamId, requestId } = input;
    demandOwn(store, account, teamId, requestId);
    if (!store.find(teamId, requestId)) {
      const { tool, token } = quotes.own(account, teamId, path, input.quoteToken);
      const order = { teamId, requestId, accountId: account.id, path, tool, quoteToken: token };
      database.whole(() => {
        const task = store.add({ ...order, seed: 0, preparedAt: 0 });
        store.change(task, { end: "cancelled" });
      });
    }
    return wordsOf(teamId, requestId);
  }
  post(`${path}/cancel`, readPaid, ofMember(cancel));

  /** What was ordered for a link and still counts, with its price. */
  async function findWords({ id }: Account, { teamId, requestId }: ReturnType<typeof readRequest>) {
    const found = database.row<{ requestId: string; token: string }>(
      `select request_id, token from tasks join quotes on token = quote_token
       where tasks.team_id = ? and tasks.account_id = ? and path = ?
         and ifnull(end, '') not in ('cancelled', 'failed')
         and json_extract(quotes.content, '$.request.sourceRequestId') = ?
       order by created_at desc, tasks.rowid desc`,
      teamId,
      id,
      path,
      requestId,
    );
    const quote = found && quotes.find(found.token);
    if (!quote) refuse(404, "此链接还没有识别请求");
    const { record, tool, token, expiresAt } = quote;
    const recoveryQuote = { ...JSON.parse(tool), ...record, teamId, expiresAt, quoteToken: token };
    return { ...(await wordsOf(teamId, found.requestId)), recoveryQuote };
  }
  get(`${path}/sources/:requestId`, readRequest, ofMember(findWords));
}
