// Answer records read themselves by the keys of the payload; a missing key leaves its field empty.
#include "net/requests/answers.h"

void StartMarchResponse::ReadJson(const Json& payload) {
  confirm = payload["confirm"].AsInt();
}

void DailyIapSubmitOrderPayload::ReadJson(const Json& payload) {
  product_id = payload["product_id"].AsText();
  order_id = payload["order_id"].AsText();
}

void ActivityGetKnightHistoryPayload::ReadJson(const Json& payload) {
  user_history = payload["user_history"];
  alliance_history = payload["alliance_history"];
}

void ActivityGetKnightInfoPayload::ReadJson(const Json& payload) {
  is_end = payload["is_end"].AsLong();
  x = payload["x"].AsLong();
  y = payload["y"].AsLong();
}

void BeastNotifyLastLevelPayload::ReadJson(const Json& payload) {
  beast_last_notify_level = payload["beast_last_notify_level"].AsLong();
}
