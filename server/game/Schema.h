// The tables of the game. Times are Unix seconds; what goes to the app as a date is kept as its text.
#pragma once

namespace server {

constexpr const char* SCHEMA = R"(
CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS media (name TEXT PRIMARY KEY, bytes BLOB NOT NULL);

CREATE TABLE IF NOT EXISTS users (
  user_id INTEGER PRIMARY KEY AUTOINCREMENT,
  unique_str TEXT NOT NULL UNIQUE,      -- the device that the user plays on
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
  inherit_code TEXT UNIQUE,
  inherit_password TEXT,                -- salted hash
  group_account TEXT UNIQUE);

CREATE TABLE IF NOT EXISTS handovers (  -- devices that take an account over, until their first login
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  unique_str TEXT NOT NULL);

CREATE TABLE IF NOT EXISTS logins (  -- the next one of each user, or the last while its session is unused
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  token TEXT NOT NULL,                  -- that it has to bring along
  session TEXT NOT NULL DEFAULT '');    -- token of the session that it has opened

CREATE TABLE IF NOT EXISTS wrong_passwords (
  password TEXT PRIMARY KEY,            -- salted hash of the right one
  count INTEGER NOT NULL,
  last_time INTEGER NOT NULL);

CREATE TABLE IF NOT EXISTS group_accounts (account TEXT PRIMARY KEY, password TEXT NOT NULL);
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

-- What users pay for with money. An order of the device's store counts once.
CREATE TABLE IF NOT EXISTS payments (
  order_id TEXT PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  shop_item_id INTEGER NOT NULL,
  price INTEGER NOT NULL,
  time TEXT NOT NULL,                   -- when the user decided
  is_paid INTEGER NOT NULL);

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

CREATE TABLE IF NOT EXISTS mission_days (  -- since when daily counts and rewards stand
  user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  game_day INTEGER NOT NULL);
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

CREATE TABLE IF NOT EXISTS post_reports (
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
