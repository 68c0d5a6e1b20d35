// The tables of the game. Times are Unix seconds; what goes to the app as a date is kept as its text.
//
// Files that are there already get new tables and columns when the server starts. So a new column has a
// default value or may be null, and nothing else of a table can change.
#pragma once

namespace server {

// Holds the database schema as one SQLite script that can run again over a file that has it
// already, as each object is created only if its name is still free. Most tables hang on users,
// and what belongs to a post or entry hangs on works; deleting the parent takes these rows along,
// which SQLite does only on connections with foreign_keys switched on. Triggers keep the counters
// in works in step with the rows they count. The views strangers, members and shown_entries hold
// the rules of who and what is shown, so that queries can share them.
constexpr const char* SCHEMA = R"(
CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS media (name TEXT PRIMARY KEY, bytes BLOB NOT NULL);

CREATE TABLE IF NOT EXISTS users (
  user_id INTEGER PRIMARY KEY AUTOINCREMENT,
  unique_str TEXT NOT NULL UNIQUE,      -- the device that the user plays on
  salt TEXT NOT NULL DEFAULT '',        -- for a hash that no other account has had, whatever its number
  token TEXT NOT NULL DEFAULT '',       -- of the session
  login_time INTEGER NOT NULL DEFAULT 0,
  time_offset INTEGER NOT NULL DEFAULT 0,
  is_deleted INTEGER NOT NULL DEFAULT 0,  -- when the user asked for it; can be taken back for a while
  is_banned INTEGER NOT NULL DEFAULT 0,
  name TEXT NOT NULL DEFAULT '',
  lv INTEGER NOT NULL DEFAULT 1,
  exp INTEGER NOT NULL DEFAULT 0,
  birthday INTEGER NOT NULL DEFAULT -1,
  honor_id INTEGER NOT NULL DEFAULT 0,
  create_date TEXT NOT NULL,
  icon_set_date TEXT NOT NULL DEFAULT '',
  free_currency INTEGER NOT NULL DEFAULT 0,
  paid_currency INTEGER NOT NULL DEFAULT 0,
  is_tutorial_end INTEGER NOT NULL DEFAULT 0,
  tutorial_id INTEGER NOT NULL DEFAULT -1,
  twitter_user_id TEXT NOT NULL DEFAULT '',
  is_played INTEGER NOT NULL DEFAULT 0,  -- by the server: nobody's device
  inherit_code TEXT UNIQUE,
  inherit_password TEXT,                -- salted hash
  group_account TEXT UNIQUE);
-- Earlier versions knew them by this alone. A device has logged in.
UPDATE users SET is_played = 1 WHERE unique_str GLOB 'people/*' AND login_time = 0 AND is_played = 0;
CREATE INDEX IF NOT EXISTS played_users ON users (user_id) WHERE is_played = 1;

CREATE TABLE IF NOT EXISTS handovers (  -- devices that take an account over, until their first login
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  unique_str TEXT NOT NULL);

CREATE TABLE IF NOT EXISTS former_devices (  -- that others have taken the account over from
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  unique_str TEXT NOT NULL,
  PRIMARY KEY (user_id, unique_str)) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS logins (  -- the next one of each user, or the last while its session is unused
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  token TEXT NOT NULL,                  -- that it has to bring along
  session TEXT NOT NULL DEFAULT '');    -- token of the session that it has opened

CREATE TABLE IF NOT EXISTS answers (  -- the last ones of each session: the app asks again when it got none
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  counter INTEGER NOT NULL,             -- the app's number of the call
  request TEXT NOT NULL,                -- hash of endpoint and body
  value TEXT,                           -- of the reply; none for a long one that can be made again
  state TEXT,
  PRIMARY KEY (user_id, counter, request)) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS wrong_passwords (
  password TEXT PRIMARY KEY,            -- salted hash of the right one, and who has tried others
  count INTEGER NOT NULL,
  last_time INTEGER NOT NULL);

CREATE TABLE IF NOT EXISTS group_accounts (
  account TEXT PRIMARY KEY,
  password TEXT NOT NULL);              -- salted hash
CREATE TABLE IF NOT EXISTS group_codes (
  code TEXT PRIMARY KEY, account TEXT NOT NULL, end_time INTEGER NOT NULL);

CREATE TABLE IF NOT EXISTS items (
  id INTEGER PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  item_type INTEGER NOT NULL,
  item_id INTEGER NOT NULL,
  item_id_param1 INTEGER NOT NULL,
  item_id_param2 INTEGER NOT NULL,
  num INTEGER NOT NULL DEFAULT 0,
  item_lock INTEGER NOT NULL DEFAULT 0,
  get_time TEXT NOT NULL,
  limit_time TEXT NOT NULL DEFAULT '',
  UNIQUE (user_id, item_type, item_id, item_id_param1, item_id_param2));

-- Each change of what users own, with the call that made it. What a user has is the sum of his bookings;
-- stones that were bought have a parameter of 1.
CREATE TABLE IF NOT EXISTS bookings (
  id INTEGER PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  time INTEGER NOT NULL,
  cause TEXT NOT NULL,
  item_type INTEGER NOT NULL,
  item_id INTEGER NOT NULL,
  item_id_param1 INTEGER NOT NULL,
  item_id_param2 INTEGER NOT NULL,
  change INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS bookings_of_users ON bookings (user_id, cause, time);

-- What users pay for with money. An order of the device's store counts once.
CREATE TABLE IF NOT EXISTS payments (
  order_id TEXT PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  shop_item_id INTEGER NOT NULL,
  price INTEGER NOT NULL,
  time TEXT NOT NULL,                   -- when the user decided
  is_paid INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS payments_of_users ON payments (user_id, shop_item_id);

CREATE TABLE IF NOT EXISTS passes (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  pass_id INTEGER NOT NULL,
  end_time INTEGER NOT NULL,
  use_time INTEGER NOT NULL DEFAULT 0,  -- when it last brought something
  PRIMARY KEY (user_id, pass_id));

CREATE TABLE IF NOT EXISTS purchases (  -- with stones, in the shop
  id INTEGER PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  shop_item_id INTEGER NOT NULL,
  num INTEGER NOT NULL,
  pay_type INTEGER NOT NULL,
  time TEXT NOT NULL);
CREATE INDEX IF NOT EXISTS purchases_of_users ON purchases (user_id, shop_item_id);

CREATE TABLE IF NOT EXISTS trades (  -- in the exchanges
  id INTEGER PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  exchange_item_id INTEGER NOT NULL,
  num INTEGER NOT NULL,
  time INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS trades_of_users ON trades (user_id, exchange_item_id);

CREATE TABLE IF NOT EXISTS presents (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  item_type INTEGER NOT NULL,
  item_id INTEGER NOT NULL,
  item_id_param1 INTEGER NOT NULL,
  item_id_param2 INTEGER NOT NULL,
  num INTEGER NOT NULL,
  title TEXT NOT NULL,                  -- what it is for
  limit_time TEXT NOT NULL DEFAULT '',
  taken_time TEXT NOT NULL DEFAULT '',  -- received or sold; '' while it waits
  is_sold INTEGER NOT NULL DEFAULT 0);
CREATE INDEX IF NOT EXISTS waiting_presents ON presents (user_id, taken_time);

CREATE TABLE IF NOT EXISTS lotra_purchases (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  lotra_id INTEGER NOT NULL,
  count INTEGER NOT NULL,
  PRIMARY KEY (user_id, lotra_id));
CREATE TABLE IF NOT EXISTS lotra_discounts (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  lotra_discount_id INTEGER NOT NULL,
  period INTEGER NOT NULL,              -- the game's day for those that come anew each day, else 0
  count INTEGER NOT NULL,
  PRIMARY KEY (user_id, lotra_discount_id));
CREATE TABLE IF NOT EXISTS lotra_boxes (  -- what is no longer in the user's box
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  lotra_id INTEGER NOT NULL,
  prize INTEGER NOT NULL,               -- its place in the lotra's list
  count INTEGER NOT NULL,
  PRIMARY KEY (user_id, lotra_id, prize));

CREATE TABLE IF NOT EXISTS login_bonuses (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  login_bonus_id INTEGER NOT NULL,
  next_step INTEGER NOT NULL,
  game_day INTEGER NOT NULL,            -- when the last step was given
  session TEXT NOT NULL,                -- whose login gave it
  PRIMARY KEY (user_id, login_bonus_id));

CREATE TABLE IF NOT EXISTS mission_counts (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  mission_cnt_id TEXT NOT NULL,
  cnt INTEGER NOT NULL,
  PRIMARY KEY (user_id, mission_cnt_id));

CREATE TABLE IF NOT EXISTS mission_reports (  -- the last one of each user
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  number INTEGER NOT NULL,              -- the app's own
  counts TEXT NOT NULL);

CREATE TABLE IF NOT EXISTS mission_days (  -- since when daily counts and rewards stand
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  game_day INTEGER NOT NULL,
  event_end TEXT NOT NULL DEFAULT '');  -- of the event whose counts stand
CREATE TABLE IF NOT EXISTS mission_rewards (  -- that the user has got
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  mission_id INTEGER NOT NULL,
  PRIMARY KEY (user_id, mission_id));
CREATE TABLE IF NOT EXISTS mission_point_rewards (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  point_id INTEGER NOT NULL,
  reward_progress INTEGER NOT NULL,     -- steps that the user has got
  PRIMARY KEY (user_id, point_id));

CREATE TABLE IF NOT EXISTS partial_tutorials (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  tutorial_partial_id INTEGER NOT NULL,
  partial_category INTEGER NOT NULL,
  PRIMARY KEY (user_id, tutorial_partial_id, partial_category));

CREATE TABLE IF NOT EXISTS feature_locks (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  lock_target INTEGER NOT NULL,
  is_unlock INTEGER NOT NULL,
  PRIMARY KEY (user_id, lock_target));

-- Dioramas, poses and galleries: the user's documents with their pictures.
CREATE TABLE IF NOT EXISTS documents (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  kind TEXT NOT NULL,
  slot_id INTEGER NOT NULL,
  item_type INTEGER NOT NULL DEFAULT 0,
  item_id INTEGER NOT NULL DEFAULT 0,
  is_public INTEGER NOT NULL DEFAULT 0,
  text TEXT NOT NULL,
  pictures TEXT NOT NULL,               -- list of {type, file_path, original_file_name}
  PRIMARY KEY (user_id, kind, slot_id, item_type, item_id));
CREATE TABLE IF NOT EXISTS document_changes (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  kind TEXT NOT NULL,
  hash_val TEXT NOT NULL,
  PRIMARY KEY (user_id, kind));
CREATE TABLE IF NOT EXISTS past_documents (  -- hashes of those that were saved over or deleted
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  hash TEXT NOT NULL,
  PRIMARY KEY (user_id, hash)) WITHOUT ROWID;

-- The social network: posts, and the entries of its contests.
CREATE TABLE IF NOT EXISTS works (
  man_id INTEGER PRIMARY KEY AUTOINCREMENT,
  unique_id TEXT NOT NULL UNIQUE,       -- as users read it
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  contest_id INTEGER NOT NULL,          -- -1: a post
  created_at TEXT NOT NULL,
  file_path_prefix TEXT NOT NULL,       -- of its media, below "sns/"
  is_movie INTEGER NOT NULL,
  original_file_name TEXT NOT NULL,     -- in the album of its user
  comment TEXT NOT NULL DEFAULT '',
  is_mute INTEGER NOT NULL DEFAULT 0,   -- several users have reported it: only its own still sees it
  action_num INTEGER NOT NULL DEFAULT 0,
  reaction_num INTEGER NOT NULL DEFAULT 0,
  vote_num INTEGER NOT NULL DEFAULT 0);
CREATE INDEX IF NOT EXISTS newest_works ON works (contest_id, man_id);
CREATE INDEX IF NOT EXISTS works_of_users ON works (user_id, contest_id, man_id);
CREATE INDEX IF NOT EXISTS works_of_days ON works (contest_id, created_at);
CREATE INDEX IF NOT EXISTS liked_works ON works (contest_id, action_num, man_id);
CREATE INDEX IF NOT EXISTS voted_works ON works (contest_id, vote_num, man_id);

CREATE TABLE IF NOT EXISTS work_subjects (  -- names of what it shows
  text_id INTEGER NOT NULL,
  man_id INTEGER NOT NULL REFERENCES works ON DELETE CASCADE,
  category INTEGER NOT NULL,
  PRIMARY KEY (text_id, man_id, category)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS subjects_of_works ON work_subjects (man_id);

CREATE TABLE IF NOT EXISTS work_actions (
  man_id INTEGER NOT NULL REFERENCES works ON DELETE CASCADE,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  created_at TEXT NOT NULL,
  PRIMARY KEY (man_id, user_id)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS actions_of_users ON work_actions (user_id, man_id);
CREATE TRIGGER IF NOT EXISTS action_added AFTER INSERT ON work_actions BEGIN
  UPDATE works SET action_num = action_num + 1 WHERE man_id = NEW.man_id; END;
CREATE TRIGGER IF NOT EXISTS action_taken_back AFTER DELETE ON work_actions BEGIN
  UPDATE works SET action_num = action_num - 1 WHERE man_id = OLD.man_id; END;

CREATE TABLE IF NOT EXISTS work_reactions (
  man_id INTEGER NOT NULL REFERENCES works ON DELETE CASCADE,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text_id INTEGER NOT NULL,             -- -1: none
  icon_id INTEGER NOT NULL,
  reaction_date TEXT NOT NULL,
  PRIMARY KEY (man_id, user_id)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS reactions_of_users ON work_reactions (user_id);
CREATE TRIGGER IF NOT EXISTS reaction_added AFTER INSERT ON work_reactions BEGIN
  UPDATE works SET reaction_num = reaction_num + 1 WHERE man_id = NEW.man_id; END;
CREATE TRIGGER IF NOT EXISTS reaction_taken_back AFTER DELETE ON work_reactions BEGIN
  UPDATE works SET reaction_num = reaction_num - 1 WHERE man_id = OLD.man_id; END;

CREATE TABLE IF NOT EXISTS work_reports (
  man_id INTEGER NOT NULL REFERENCES works ON DELETE CASCADE,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  PRIMARY KEY (man_id, user_id)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS user_reports (
  reported_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  PRIMARY KEY (reported_id, user_id)) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS individual_notices (  -- that users have yet to dismiss
  notice_id INTEGER PRIMARY KEY AUTOINCREMENT,  -- the app shows none twice in a run
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  notice_type_id INTEGER NOT NULL,
  UNIQUE (user_id, notice_type_id));

CREATE TABLE IF NOT EXISTS follows (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  followed_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  follow_date TEXT NOT NULL,
  PRIMARY KEY (user_id, followed_id)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS followers ON follows (followed_id, follow_date);
CREATE TABLE IF NOT EXISTS follower_views (  -- when users last looked at who follows them
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  view_date TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS blocks (
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  blocked_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  block_date TEXT NOT NULL,
  PRIMARY KEY (user_id, blocked_id)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS blockers ON blocks (blocked_id);
-- Whoever has blocked the other, neither meets the other.
CREATE VIEW IF NOT EXISTS strangers (user_id, other_id) AS
  SELECT user_id, blocked_id FROM blocks UNION ALL SELECT blocked_id, user_id FROM blocks;
-- Users as others see them.
CREATE VIEW IF NOT EXISTS members AS
  SELECT user_id, name, lv, honor_id, iif(icon_set_date = '', '2000/01/01 00:00:00', icon_set_date) AS icon_set_date
  FROM users WHERE is_deleted = 0 AND is_banned = 0;
-- By these the places in contests are counted: nobody comes second to what isn't shown.
CREATE VIEW IF NOT EXISTS shown_entries AS
  SELECT contest_id, vote_num FROM works JOIN members USING (user_id) WHERE is_mute = 0;

CREATE TABLE IF NOT EXISTS contest_votes (
  id INTEGER PRIMARY KEY,
  man_id INTEGER NOT NULL REFERENCES works ON DELETE CASCADE,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  contest_id INTEGER NOT NULL,
  vote_num INTEGER NOT NULL,
  game_day INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS votes_of_users ON contest_votes (user_id, contest_id);
CREATE INDEX IF NOT EXISTS votes_of_works ON contest_votes (man_id);
CREATE TRIGGER IF NOT EXISTS vote_added AFTER INSERT ON contest_votes BEGIN
  UPDATE works SET vote_num = vote_num + NEW.vote_num WHERE man_id = NEW.man_id; END;
CREATE TABLE IF NOT EXISTS contest_rewards (  -- sent to the users who entered
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  contest_id INTEGER NOT NULL,
  PRIMARY KEY (user_id, contest_id)) WITHOUT ROWID;

CREATE TABLE IF NOT EXISTS contest_tickets (  -- for its votes, sent to users
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  contest_id INTEGER NOT NULL,
  PRIMARY KEY (user_id, contest_id)) WITHOUT ROWID;

-- What the people whom the server plays are going to do.
CREATE TABLE IF NOT EXISTS plans (
  id INTEGER PRIMARY KEY,
  time INTEGER NOT NULL,
  user_id INTEGER NOT NULL,
  deed TEXT NOT NULL,
  target INTEGER NOT NULL);             -- a work, a user, a contest, or a post's place in People.json
-- Earlier versions planned years of contests.
DELETE FROM plans WHERE deed = 'contest';
CREATE INDEX IF NOT EXISTS next_plans ON plans (time);

CREATE TABLE IF NOT EXISTS post_reports (    -- of outside networks
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  man_id INTEGER NOT NULL,
  reason INTEGER NOT NULL,
  PRIMARY KEY (user_id, man_id));

CREATE TABLE IF NOT EXISTS usage_log (
  user_id INTEGER NOT NULL, log_name TEXT, log_time TEXT, scene_name TEXT, other_data TEXT);
CREATE TABLE IF NOT EXISTS error_reports (
  user_id INTEGER NOT NULL, report_time TEXT NOT NULL, vek_error_code TEXT, error_msg TEXT);
CREATE TABLE IF NOT EXISTS enquiries (
  enquiry_time TEXT NOT NULL, user_id TEXT NOT NULL, mail TEXT NOT NULL, text TEXT NOT NULL);
)";

}  // namespace server
