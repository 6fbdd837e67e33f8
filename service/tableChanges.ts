interface TableChange {
  /** A folder without this table has nothing to change: its subject makes it as it is today. */
  table: string;
  change: string;
}

/**
 * What became of tables that people's folders may already hold. A folder counts how many of these it has
 * seen, so what was shipped is never edited, and the next one comes last.
 */
export const tableChanges: TableChange[] = [
  {
    // Pictures were all that could be paid for, and had tables of their own.
    table: "image_tasks",
    change: `
      create table wallet_entries (
        id integer primary key, team_id integer not null references teams, request_id text,
        account_id text references accounts, bucket text not null, kind text not null,
        amount integer not null, label text not null, created_at integer not null,
        unique (team_id, request_id, kind, bucket)
      );
      create table quotes (
        token text primary key, team_id integer not null references teams,
        account_id text not null references accounts, expires_at integer not null,
        content text not null
      );
      create table tasks (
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
      insert into wallet_entries select * from ledger;
      insert into quotes
        select token, team_id, account_id, expires_at, json_object(
          'path', 'mobile/image', 'tool', tool, 'request', json(request), 'record', json(record),
          'fileIds', json(files),
          'prices', json_array(json_object('points', points, 'bucket', bucket)))
        from image_quotes;
      insert into tasks
        select team_id, request_id, account_id, 'mobile/image', tool, quote_token, seed, created_at,
          prepared_at, id, is_heard, end, told_at, message, '', iif(picture = '', null, 'jpg'),
          picture, iif(picture = '', null, told_at), file_id, save_problem, is_hidden
        from image_tasks;
      drop table image_tasks;
      drop table image_quotes;
      drop table ledger`,
  },
  {
    // Plans had no title, and nobody could change what a team lets its members do.
    table: "teams",
    change: `
      alter table teams add column plan_title text not null default '体验版';
      alter table teams add column store_limit integer not null default 50;
      alter table teams add column settings text not null default
        '{"default_private":false,"allow_member_share":true,"download_material":true,"publish_video":true}'`,
  },
  {
    // Members had rights, but neither a role nor projects or a remark.
    table: "members",
    change: `
      create table new_members (
        team_id integer not null references teams, account_id text not null references accounts,
        rights text not null, remark text not null default '', joined_at integer not null,
        primary key (team_id, account_id)
      );
      insert into new_members
        select team_id, account_id, json_object(
          'roleId', case when is_owner then 1 when can_create then 3 else 4 end,
          'creator_auth', can_create, 'download_material', can_download,
          'publish_video', can_publish, 'page_access_permission', json(pages),
          'scope', 'all', 'projectIds', json_array()), '', joined_at
        from members;
      drop table members;
      alter table new_members rename to members`,
  },
  {
    // Nobody knew which change of its settings a link had seen last.
    table: "shares",
    change: "alter table shares add column last_wish text not null default ''",
  },
  {
    // What was sent to the desktop had a table for each thing that is made of it there.
    table: "desktop_imports",
    change: `
      create table desktop_transfers (
        path text not null, account_id text not null references accounts, request_id text not null,
        team_id integer not null references teams, project_id text not null,
        capability_id text not null, file_id integer not null, name text not null,
        kind text not null, content text not null, bytes integer not null,
        duration_ms integer not null, state text not null, since integer not null,
        message text not null, result_id text, primary key (path, account_id, request_id)
      );
      insert into desktop_transfers
        select 'mobile/desktop/imports', account_id, request_id, team_id, project_id, capability_id,
          file_id, name, kind, content, bytes, duration_ms, state, since, '', asset_id
        from desktop_imports;
      drop table desktop_imports`,
  },
  {
    table: "desktop_references",
    change: `
      insert into desktop_transfers
        select 'mobile/avatar-references', account_id, request_id, team_id, project_id,
          'avatar_reference', file_id, name, kind, content, 0, 0, state, since, message, avatar_id
        from desktop_references;
      drop table desktop_references`,
  },
  {
    // A team had one plan, whose limits held what was bought beside it, and outlived its end.
    table: "teams",
    change: `
      create table if not exists bought_room (
        team_id integer primary key references teams, seats integer not null,
        storage_gb integer not null
      );
      create table plans (
        team_id integer not null references teams, title text not null, ends_at integer not null,
        member_limit integer not null, storage_quota integer not null, store_limit integer not null
      );
      insert into plans
        select id, plan_title, plan_ends_at, member_limit - ifnull(seats, 0),
          storage_quota - ifnull(storage_gb, 0) * 1073741824, store_limit
        from teams left join bought_room on team_id = id where plan_ends_at > 0;
      alter table teams drop column plan_title;
      alter table teams drop column plan_ends_at;
      alter table teams drop column member_limit;
      alter table teams drop column storage_quota;
      alter table teams drop column store_limit`,
  },
  {
    // No project has ever been removed.
    table: "desktop_projects",
    change: "alter table desktop_projects drop column is_removed",
  },
  {
    // Only the label told which plan a month belongs to.
    table: "point_grants",
    change: `
      alter table point_grants add column plan text not null default '';
      update point_grants set plan = substr(label, 1, instr(label, ' · ') - 1)
        where label like '% · 第 % 个月算力'`,
  },
];
