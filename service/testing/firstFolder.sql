PRAGMA foreign_keys=OFF;
BEGIN TRANSACTION;
CREATE TABLE clock (ahead integer not null);
CREATE TABLE accounts (
      id text primary key, phone text unique, name text not null, created_at integer not null
    );
INSERT INTO accounts VALUES('ta90676762','13800000001','林小满',1798051697102);
INSERT INTO accounts VALUES('ta15182110','13912345678','用户5678',1798051697203);
CREATE TABLE sessions (
      token_hash text primary key,
      account_id text not null references accounts,
      created_at integer not null
    );
CREATE TABLE codes (
      phone text not null, purpose text not null, code text not null,
      sent_at integer not null, attempts_left integer not null,
      primary key (phone, purpose)
    );
CREATE TABLE teams (
      id integer primary key autoincrement, number text not null unique, name text not null,
      plan_ends_at integer not null, member_limit integer not null,
      storage_quota integer not null, created_at integer not null
    );
INSERT INTO teams VALUES(1,'600037','南巷茶铺电商部',1829587697104,20,214748364800,1798051697104);
INSERT INTO teams VALUES(4,'600148','用户5678的团队',1829587697203,5,21474836480,1798051697203);
CREATE TABLE members (
      team_id integer not null references teams, account_id text not null references accounts,
      is_owner integer not null, can_create integer not null, can_download integer not null,
      can_publish integer not null, pages text not null, joined_at integer not null,
      primary key (team_id, account_id)
    );
INSERT INTO members VALUES(1,'ta90676762',1,1,1,1,'[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20,21,22,23]',1798051697104);
INSERT INTO members VALUES(4,'ta15182110',1,1,1,1,'[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20,21,22,23]',1798051697203);
CREATE TABLE current_teams (
      account_id text primary key references accounts, team_id integer not null references teams
    );
CREATE TABLE wallet_entries (
      id integer primary key, team_id integer not null references teams, request_id text,
      account_id text references accounts, bucket text not null, kind text not null,
      amount integer not null, label text not null, created_at integer not null,
      unique (team_id, request_id, kind, bucket)
    );
INSERT INTO wallet_entries VALUES(1,1,NULL,NULL,'basic','add',86400000,'团队开通赠送',1798051697104);
INSERT INTO wallet_entries VALUES(2,1,NULL,NULL,'aigc','add',52650500,'团队开通赠送',1798051697104);
INSERT INTO wallet_entries VALUES(7,4,NULL,NULL,'basic','add',20000000,'团队开通赠送',1798051697203);
INSERT INTO wallet_entries VALUES(8,4,NULL,NULL,'aigc','add',20000000,'团队开通赠送',1798051697203);
INSERT INTO wallet_entries VALUES(9,4,'e4974f21-9044-470f-8233-2c2112838ce1','ta15182110','aigc','reserve',12000,'AI绘图',1798051697235);
INSERT INTO wallet_entries VALUES(10,4,'e4974f21-9044-470f-8233-2c2112838ce1','ta15182110','aigc','charge',12000,'AI绘图',1798051697242);
INSERT INTO wallet_entries VALUES(11,4,'39ff995f-948d-4a93-b915-2cefd40a4991','ta15182110','aigc','reserve',14000,'照片增肌',1798051697266);
INSERT INTO wallet_entries VALUES(12,4,'c49bfc8a-429d-4513-bda6-e64efade8f38','ta15182110','basic','reserve',2000,'歌词创作',1798051697295);
INSERT INTO wallet_entries VALUES(13,4,'c49bfc8a-429d-4513-bda6-e64efade8f38','ta15182110','basic','charge',2000,'歌词创作',1798051697298);
INSERT INTO wallet_entries VALUES(14,4,'39ff995f-948d-4a93-b915-2cefd40a4991','ta15182110','aigc','charge',14000,'照片增肌',1798051738772);
CREATE TABLE items (
      id integer primary key autoincrement, team_id integer not null references teams,
      parent_id integer not null, kind text not null, name text not null,
      size integer not null, mime text not null, status text not null,
      changed_at integer not null, sha256 text not null default '',
      width integer not null default 0, height integer not null default 0,
      duration_ms integer not null default 0, content text not null default ''
    );
INSERT INTO items VALUES(1,4,0,'folder','团队素材',0,'','ready',1798051697208,'',0,0,0,'');
INSERT INTO items VALUES(2,4,1,'file','人.png',71,'image/png','ready',1798051697228,'c3dacb4406833c1951996baa6decac98833b7c40d3697d584dd100a35bddcf6d',1,1,0,'81c3502ce6d42b7f4df84ac92605ed16f51d6b350c838a2d26d98724b8ec4d7d/e279399f-0d3c-46ca-b609-35d37b476901');
INSERT INTO items VALUES(3,4,1,'file','AI绘图-20261224-024817.jpg',71,'image/png','ready',1798051697246,'c3dacb4406833c1951996baa6decac98833b7c40d3697d584dd100a35bddcf6d',1,1,0,'81c3502ce6d42b7f4df84ac92605ed16f51d6b350c838a2d26d98724b8ec4d7d/ce0ba5da-6f49-4a54-993f-6f9b7f11e4b8');
INSERT INTO items VALUES(4,4,1,'file','照片增肌-20261224-024817.jpg',71,'image/png','ready',1798051738774,'c3dacb4406833c1951996baa6decac98833b7c40d3697d584dd100a35bddcf6d',1,1,0,'81c3502ce6d42b7f4df84ac92605ed16f51d6b350c838a2d26d98724b8ec4d7d/d3527cd1-1b7f-4d3e-9d00-9a2ce6ce6981');
CREATE TABLE item_requests (
      team_id integer not null references teams, request_id text not null,
      item_id integer not null unique references items,
      parent_id integer not null, name text not null, size integer not null,
      primary key (team_id, request_id)
    );
INSERT INTO item_requests VALUES(4,'fd676948-74fc-4060-bd9b-a0e6dbdef4fa',2,1,'人.png',71);
INSERT INTO item_requests VALUES(4,'work e4974f21-9044-470f-8233-2c2112838ce1',3,1,'AI绘图-20261224-024817.jpg',71);
INSERT INTO item_requests VALUES(4,'work 39ff995f-948d-4a93-b915-2cefd40a4991',4,1,'照片增肌-20261224-024817.jpg',71);
CREATE TABLE template_favorites (
    team_id integer not null references teams, account_id text not null references accounts,
    template_id integer not null, saved integer not null, place integer not null,
    primary key (team_id, account_id, template_id)
  );
INSERT INTO template_favorites VALUES(4,'ta15182110',222056,1,1);
CREATE TABLE avatars (
      account_id text primary key references accounts, version integer not null, picture text
    );
CREATE TABLE avatar_requests (
      account_id text not null references accounts,
      request_id text not null,
      action text not null,
      expected_version integer not null,
      source_hash text not null,
      state text not null,
      applied_version integer not null,
      error text,
      primary key (account_id, request_id)
    );
CREATE TABLE code_requests (
    request_id text not null, send_id text not null, phone text not null, purpose text not null,
    primary key (request_id, send_id)
  );
CREATE TABLE phone_changes (
    account_id text not null references accounts, request_id text not null, session text not null,
    old_phone text not null, new_phone text not null, stage text not null,
    expires_at integer not null, primary key (account_id, request_id)
  );
CREATE TABLE erasures (
    request_id text primary key, account_id text not null references accounts,
    secret_hash text not null, session text not null, snapshot text not null,
    stage text not null, created_at integer not null, expires_at integer not null,
    verified_until integer not null default 0, started_at integer not null default 0
  );
CREATE TABLE tasks (
      team_id integer not null references teams, request_id text not null,
      account_id text not null references accounts, path text not null, tool text not null,
      quote_token text references quotes, seed integer not null,
      created_at integer not null, prepared_at integer not null, id text unique,
      is_heard integer not null default 1, end text, told_at integer not null default 0,
      message text not null default '', text text not null default '', type text,
      content text not null default '', saving_at integer, file_id integer,
      save_problem text not null default '', is_hidden integer not null default 0,
      primary key (team_id, request_id)
    );
INSERT INTO tasks VALUES(4,'e4974f21-9044-470f-8233-2c2112838ce1','ta15182110','mobile/image','{}','fd9w1GH966eFtBwoJs-IY4ZuziLPG-qr',1379554973,1798051697235,1798051697235,'7b1e30bf-93c1-4e4c-b053-4877237a944d',1,'completed',1798051698736,'','','jpg','c3f65cb7c393ad4aea7b9a72933d022aa4c0657e46c7ee78258f017ceab730d3/a9ba64ae-d3e6-4a4a-bbaa-5a76059fa516',1798051698736,3,'',0);
INSERT INTO tasks VALUES(4,'39ff995f-948d-4a93-b915-2cefd40a4991','ta15182110','mobile/image','{"profileId":308}','SXo6ZzRVqK1h4h3BBMjfR6pu2y92aYlI',2051906306,1798051697266,1798051698766,'2e0c9929-7aa2-4ffb-817f-2909fcff03c6',1,'completed',1798051740268,'','','jpg','c3f65cb7c393ad4aea7b9a72933d022aa4c0657e46c7ee78258f017ceab730d3/10380619-c7a1-4f3d-bb3b-d2b2951a4f67',1798051740268,4,'',0);
INSERT INTO tasks VALUES(4,'c49bfc8a-429d-4513-bda6-e64efade8f38','ta15182110','mobile/writing','{"profileId":317}','QWqR4jiO7x2xtyqsZpt3d7Yf9VUKTIfd',880837874,1798051697296,1798051697296,'285b1446-ba38-4ed2-af0e-ac145396986a',1,'completed',1798051697296,'',replace('《黄昏》\n\n【主歌1】\n背包里装满年少轻狂\n我把你的名字轻轻唱\n一杯茶慢慢放到微凉\n回家的路比想象中长\n\n【副歌】\n关于夏夜，我一直没有忘\n有些话到嘴边又隐藏\n就算岁月漫长，就算各自流浪\n我还会为你，唱到天亮\n\n【主歌2】\n你笑着说别回头望\n路灯把影子拉得好长\n城市的夜有太多方向\n旧照片还留着那年的阳光\n\n【副歌】\n关于夏夜，我一直没有忘\n站台的风吹乱了衣裳\n就算岁月漫长，就算各自流浪\n我还会为你，唱到天亮\n\n【尾声】\n唱到天亮，唱到你身旁','\n',char(10)),NULL,'',NULL,NULL,'',0);
CREATE TABLE quotes (
      token text primary key, team_id integer not null references teams,
      account_id text not null references accounts, expires_at integer not null,
      content text not null
    );
INSERT INTO quotes VALUES('fd9w1GH966eFtBwoJs-IY4ZuziLPG-qr',4,'ta15182110',1798052297232,'{"path":"mobile/image","tool":"{}","request":{"model":"tarvo-image-3","prompt":"一只橘猫在窗台上晒太阳","styleId":1057,"proportionId":1034},"record":{"input":{"model":"tarvo-image-3","prompt":"一只橘猫在窗台上晒太阳","count":1,"style":{"id":1057,"name":"通用智能3.0"},"proportion":{"id":1034,"name":"3:4"},"aspect_ratio":"3:4"}},"fileIds":[],"prices":[{"points":12,"bucket":"aigc"}]}');
INSERT INTO quotes VALUES('SXo6ZzRVqK1h4h3BBMjfR6pu2y92aYlI',4,'ta15182110',1798052297263,'{"path":"mobile/image","tool":"{\"profileId\":308}","request":{"profileId":308,"model":"tarvo-image-3","sourceId":2,"sex":1,"strengthId":1},"record":{"input":{"profileId":308,"model":"tarvo-image-3","aspect_ratio":"auto","operation":{"profileId":308,"title":"照片增肌","sex":1,"sexName":"男性","strengthId":1,"strengthName":"紧实线条"},"prompt":"","count":1,"quality":"high","resolution":"1K","sourceId":2,"references":[{"fileId":2,"kind":"image","mime":"image/png","bytes":71,"sha256":"c3dacb4406833c1951996baa6decac98833b7c40d3697d584dd100a35bddcf6d","width":1,"height":1},{"fileId":1,"kind":"image","mime":"image/jpeg","bytes":71,"sha256":"c3dacb4406833c1951996baa6decac98833b7c40d3697d584dd100a35bddcf6d","width":420,"height":560,"source":{"kind":"muscle-effect","id":1,"index":0}}]}},"fileIds":[2],"prices":[{"points":14,"bucket":"aigc"}]}');
INSERT INTO quotes VALUES('QWqR4jiO7x2xtyqsZpt3d7Yf9VUKTIfd',4,'ta15182110',1798052297293,'{"path":"mobile/writing","tool":"{\"profileId\":317}","request":{"profileId":317,"model":"qwen-plus","topic":"写一首关于夏夜的歌"},"record":{"model":"qwen-plus","topic":"写一首关于夏夜的歌","points":2,"bucket":"basic"},"fileIds":[],"prices":[{"points":2,"bucket":"basic"}]}');
CREATE TABLE novel_workflows (
      team_id integer not null references teams, workflow_id text not null,
      account_id text not null references accounts, plan_request_id text not null,
      revision integer not null default 1, created_at integer not null,
      changed_at integer not null, is_hidden integer not null default 0, content text not null,
      primary key (team_id, workflow_id)
    );
CREATE TABLE novel_changes (
      team_id integer not null references teams, request_id text not null,
      primary key (team_id, request_id)
    );
CREATE TABLE novel_results (
      team_id integer not null references teams, workflow_id text not null, kind text not null,
      item_id integer not null, origin text not null, request_id text not null, file_id integer,
      content text not null default '', cues text not null default '',
      primary key (team_id, workflow_id, kind, item_id, origin)
    );
CREATE TABLE novel_stages (
      team_id integer not null references teams, request_id text not null,
      workflow_id text not null, kind text not null, revision integer not null,
      rest text, resting_since integer not null default 0, primary key (team_id, request_id)
    );
CREATE TABLE links (
      team_id integer not null references teams, request_id text not null,
      account_id text not null references accounts, profile_id integer not null,
      purpose text not null, url text not null, created_at integer not null,
      proof text not null default '', failure text not null default '', file_id integer,
      save_problem text not null default '', is_closed integer not null default 0,
      primary key (team_id, request_id)
    );
CREATE TABLE photo_characters (
      id integer primary key autoincrement, team_id integer not null references teams,
      file_id integer not null references items, unique (team_id, file_id)
    );
CREATE TABLE voice_changes (
      voice_id text primary key, name text, is_removed integer not null default 0
    );
CREATE TABLE spoken_parts (
      team_id integer not null references teams, request_id text not null, place integer not null,
      content text not null, primary key (team_id, request_id, place)
    );
CREATE TABLE speech_rests (
      team_id integer not null references teams, request_id text not null, kind text not null,
      since integer not null, primary key (team_id, request_id)
    );
CREATE TABLE calls (
      team_id integer not null, request_id text not null, opened_at integer,
      talked integer not null default 0, changed_at integer not null,
      primary key (team_id, request_id),
      foreign key (team_id, request_id) references tasks
    );
CREATE TABLE shares (
      id text primary key, team_id integer not null references teams,
      account_id text not null references accounts, request_id text not null,
      state text not null, version integer not null default 1, name text not null default '',
      allow_download integer not null default 0, expires_at integer not null default 0,
      created_at integer not null, code text not null unique, pin_hash text not null default '',
      files text not null default '[]', downloads integer not null default 0,
      wrong_pins integer not null default 0, pins_from integer not null default 0,
      unique (team_id, request_id)
    );
INSERT INTO shares VALUES('282816c5-efe0-43c3-867b-1aa68df7dd9e',4,'ta15182110','e56b1051-a07a-4848-aa75-b74a54496ece','created',1,'窗台上的猫',1,0,1798051759789,'976be18b58a310903deeccb7fa7404168875aa2b40fb3ba1','','[3]',0,0,0);
CREATE TABLE feedback (
    kind text not null, text text not null, contact text not null, sent_at integer not null
  );
DELETE FROM sqlite_sequence;
INSERT INTO sqlite_sequence VALUES('teams',4);
INSERT INTO sqlite_sequence VALUES('items',4);
CREATE INDEX members_of_account on members (account_id);
CREATE INDEX items_of_folder on items (team_id, parent_id);
CREATE INDEX tasks_of_quote on tasks (quote_token);
CREATE INDEX tasks_of_team on tasks (team_id, created_at);
CREATE INDEX stages_of_workflow on novel_stages (team_id, workflow_id);
COMMIT;
