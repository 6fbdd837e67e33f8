const element = (id) => document.getElementById(id);

const create = (tag, text, className = "") =>
  Object.assign(document.createElement(tag), { textContent: text, className });

function fill(id, rows, empty = "") {
  const shown = rows.length || !empty ? rows : [create("li", empty, "empty")];
  element(id).replaceChildren(...shown);
}

function listItem(...parts) {
  const item = document.createElement("li");
  item.append(...parts);
  return item;
}

const points = (value) => value.toLocaleString("zh-CN");
const clock = new Intl.DateTimeFormat("zh-CN", { dateStyle: "medium", timeStyle: "medium" });

const units = [
  [86_400_000, "天"],
  [3_600_000, "小时"],
  [60_000, "分钟"],
];

function duration(milliseconds) {
  const unit = units.find(([size]) => milliseconds >= size);
  return unit && `${Math.floor(milliseconds / unit[0])} ${unit[1]}`;
}

const age = (milliseconds) => (duration(milliseconds) ? `${duration(milliseconds)}前` : "刚刚");

const faultNames = Object.fromEntries(
  [...document.querySelectorAll("[name=kind] option")].map(({ value, text }) => [value, text]),
);

const mishapChoice = element("desktop-mishap");

function showDesktop({ isOn, mishap, mishaps, links }) {
  element("desktop-switch").textContent = isOn ? "在线 · 关闭电脑" : "离线 · 打开电脑";
  element("desktop-switch").onclick = () => change("POST", "desktop", { isOn: !isOn });
  if (mishapChoice.length === 1) {
    for (const [kind, name] of Object.entries(mishaps)) mishapChoice.add(new Option(name, kind));
  }
  if (document.activeElement !== mishapChoice) mishapChoice.value = mishap ?? "";

  const linkRow = ({ phone, team, isPaired, ticket }) => {
    const copy = create("button", "复制连接链接");
    copy.onclick = () => navigator.clipboard.writeText(ticket);
    return listItem(`${phone} · ${team}${isPaired ? " · 已连接" : ""} `, copy);
  };
  fill("desktop-links", links.map(linkRow), "登录应用后，这里显示账号的连接链接。");
}

mishapChoice.onchange = () => change("POST", "desktop", { mishap: mishapChoice.value || null });

const orderStates = {
  creating: "创建中",
  pending: "待支付",
  expired: "已过期",
  uncertain: "结果待确认",
};

function orderRow({ id, title, team, amountFen, status }) {
  const pay = create("button", "付款");
  pay.onclick = () => change("POST", `orders/${id}/pay`, {});
  const doubt = create("button", "付款，结果待确认");
  doubt.onclick = () => change("POST", `orders/${id}/pay`, { inDoubt: true });
  const text = `${title} · ¥${(amountFen / 100).toFixed(2)} · ${team} · ${orderStates[status]} `;
  return listItem(text, pay, " ", ...(status === "uncertain" ? [] : [doubt]));
}

const releaseRow = ({ packageName, version, versionCode, size, notes }) =>
  listItem(
    create("b", `${version}（${versionCode}）`),
    ` ${packageName} · ${(size / 1_048_576).toFixed(1)} MB`,
    create("small", notes, "empty"),
  );

function show({ now, aheadMs, codes, wallets, orders, faults, feedback, desktop, releases }) {
  fill("orders", orders.map(orderRow), "在应用里下单后，这里可以付款。");
  fill("releases", releases.map(releaseRow), "还没有发布安装包。");
  showDesktop(desktop);
  const codeRow = ({ phone, purpose, code, sentAt }) =>
    listItem(create("b", code), create("small", `${phone} · ${purpose} · ${age(now - sentAt)}`));
  fill("codes", codes.map(codeRow), "在应用里点“获取验证码”，这里会立即显示。");

  element("now").textContent = clock.format(now);
  element("ahead").textContent = aheadMs
    ? `比实际时间快 ${duration(aheadMs) ?? "不到 1 分钟"}`
    : "";

  const walletRow = ({ name, basic, aigc }) => {
    const row = document.createElement("tr");
    row.append(
      create("td", name),
      create("td", points(basic), "number"),
      create("td", points(aigc), "number"),
    );
    return row;
  };
  element("wallets").replaceChildren(...wallets.map(walletRow));

  const faultRow = ({ path, kind, times }) =>
    listItem(`${path || "全部接口"}：${faultNames[kind]}，还剩 ${times} 次`);
  fill("faults", faults.map(faultRow));
  element("clear-faults").hidden = faults.length === 0;

  const feedbackRow = ({ kind, text, contact }) =>
    listItem(create("b", kind), text, create("small", contact, "empty"));
  fill("feedback", feedback.map(feedbackRow));
  element("feedback-section").hidden = feedback.length === 0;
}

async function refresh() {
  try {
    const reply = await fetch("/_local/state");
    show(await reply.json());
    element("connection").hidden = true;
  } catch {
    element("connection").hidden = false;
  }
}

async function change(method, path, body) {
  await fetch(`/_local/${path}`, { method, body: body && JSON.stringify(body) });
  await refresh();
}

for (const button of document.querySelectorAll("[data-advance]")) {
  button.onclick = () => change("POST", "clock", { advanceMs: Number(button.dataset.advance) });
}

element("fault").onsubmit = (event) => {
  event.preventDefault();
  const { path, kind, times } = Object.fromEntries(new FormData(event.target));
  change("POST", "faults", { path: path.trim(), kind, times: Number(times) });
};

element("clear-faults").onclick = () => change("DELETE", "faults");

element("reset").onclick = () => {
  if (confirm("所有账号、团队和记录都会恢复到初始状态，已登录的手机需要重新登录。")) {
    change("POST", "reset");
  }
};

refresh();
setInterval(refresh, 1500);
