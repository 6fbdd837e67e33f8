import type { Database } from "../database";

/** Takes over what was paid for when the service made nothing but pictures. */
export function adoptPictures(database: Database) {
  const hasPictures = database.row("select 1 from sqlite_master where name = 'image_tasks'");
  if (!hasPictures) return;
  database.whole(() =>
    database.define(`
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
      drop table ledger;`),
  );
}
