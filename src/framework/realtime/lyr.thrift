// The services and records of the real-time messaging service, as they travel between client, dispatcher and gate.
//
// Names of fields and records do not travel, ids and types do; `from` is reserved here, hence `from_`. Fields of the
// message records are optional, so that only those that were set are written. One-way calls are sent as ordinary
// ones: see GateProtocol.
namespace cpp Lyr.Connection

struct friendPair { 1: optional i64 uidA; 2: optional i64 uidB }

// Unread counts, as check_offline_msg answers them.
struct MsgNum { 1: optional i8 msg_type; 2: optional i64 from_xid; 3: optional i32 num }

// What a page of history is asked for with.
struct MsgParam { 1: optional i8 msg_type; 2: optional i64 from_xid; 3: optional i32 num; 4: optional i64 offset }
struct MsgParamNew {
  1: optional i8 msg_type; 2: optional i64 from_xid; 3: optional i32 num; 4: optional i64 offset
  5: optional set<i8> mtypes
}
struct MsgParamP2P {
  1: optional i64 from_uid; 2: optional i32 num; 3: optional i8 direction; 4: optional i64 last_id
  5: optional i64 local_mid; 6: optional i32 local_time; 7: optional i64 local_id; 8: optional set<i8> mtypes
}
struct MsgParamGroup {
  1: optional i64 group_id; 2: optional i32 num; 3: optional i64 last_id
  4: optional i64 local_mid; 5: optional i32 local_time; 6: optional i64 local_id; 7: optional set<i8> mtypes
}

// Stored messages and the pages that hold them.
struct MsgContent { 1: optional string body; 2: optional i32 mtime; 3: optional i8 mtype; 4: optional i64 uid }
struct MsgContentP2P {
  1: optional i64 id; 2: optional i64 other_uid; 3: optional i8 direction; 4: optional i64 mid
  5: optional i8 mtype; 6: optional string msg; 7: optional i32 mtime
}
struct MsgContentGroup {
  1: optional i64 id; 2: optional i64 from_uid; 3: optional i64 mid
  4: optional i8 mtype; 5: optional string msg; 6: optional i32 mtime
}
struct MsgResult {
  1: optional i8 msg_type; 2: optional i64 from_xid; 3: optional i32 num; 4: optional i64 offset
  5: optional list<MsgContent> msgs
}
struct MsgResultP2P { 1: optional i32 num; 2: optional i64 last_id; 3: optional list<MsgContentP2P> msgs }
struct MsgResultGroup { 1: optional i32 num; 2: optional i64 last_id; 3: optional list<MsgContentGroup> msgs }

exception LYRException { 1: optional i32 code; 2: optional string message }
exception lyrGatedException { 1: optional i32 code; 2: optional string reason }

// What every server of the service answers.
service KavemontService {
  bool status()
  map<string,string> infos()
  void tune(1: string key, 2: string value)
}

// Says which gate serves a client.
service DispatchService extends KavemontService {
  string which(1: string what, 2: string proto, 3: string version)
}

// What a client asks of its gate.
service lyrGatedService extends KavemontService {
  bool auth(1: i32 project_id, 2: i64 uid, 3: string auth_token, 4: string version, 5: map<string,string> kv)
    throws (1: lyrGatedException ex)
  void add_variable(1: map<string,string> kv) throws (1: lyrGatedException ex)
  i32 send_msg(1: i64 to, 2: i64 mid, 3: i8 mtype, 4: string message) throws (1: lyrGatedException ex)
  i32 send_msgs(1: list<i64> tos, 2: i64 mid, 3: i8 mtype, 4: string message) throws (1: lyrGatedException ex)
  i32 send_group_msg(1: i64 group_id, 2: i64 mid, 3: i8 mtype, 4: string message) throws (1: lyrGatedException ex)
  void p()
  oneway void send_note(1: i64 to, 2: i8 mtype, 3: string message)
  oneway void send_notes(1: list<i64> tos, 2: i8 mtype, 3: string message)
  oneway void send_group_note(1: i64 group_id, 2: i8 mtype, 3: string message)
  void bye() throws (1: lyrGatedException ex)
  void friend_changed(1: i8 otype, 2: list<friendPair> uid_pair) throws (1: lyrGatedException ex)
  i64 create_group(1: i64 group_id, 2: string group_name) throws (1: lyrGatedException ex)
  i64 join_group(1: i64 group_id) throws (1: lyrGatedException ex)
  void delete_group(1: i64 group_id) throws (1: lyrGatedException ex)
  void group_changed(1: i8 otype, 2: i64 group_id, 3: list<i64> uids) throws (1: lyrGatedException ex)
  list<MsgNum> check_offline_msg() throws (1: lyrGatedException ex)
  MsgResult get_history_msg(1: MsgParam param_list) throws (1: lyrGatedException ex)
  MsgResult get_history_msg_new(1: MsgParamNew param_list) throws (1: lyrGatedException ex)
  MsgResult get_p2p_history_msg(1: MsgParam param_list) throws (1: lyrGatedException ex)
  MsgResultP2P get_p2p_history_msg_new(1: MsgParamP2P param_list) throws (1: lyrGatedException ex)
  MsgResultGroup get_group_history_msg_new(1: MsgParamGroup param_list) throws (1: lyrGatedException ex)
  list<i64> get_online_users(1: list<i64> uids) throws (1: lyrGatedException ex)
  list<i64> get_group_online_users(1: i64 group_id) throws (1: lyrGatedException ex)
  void send_broadcast_group_msg(1: i64 group_id, 2: i64 mid, 3: i8 mtype, 4: string message)
    throws (1: lyrGatedException ex)
}

// What the gate calls on its client, over the client's own connection.
service lyrGatedPushService {
  void bye()
  void kickout()
  oneway void push_note(1: i8 mtype, 2: i64 from_, 3: string message, 4: i32 time)
  oneway void push_notes(1: list<i64> members, 2: i8 mtype, 3: i64 from_, 4: string message, 5: i32 time)
  oneway void push_group_note(1: i8 mtype, 2: i64 group_id, 3: i64 from_, 4: string message, 5: i32 time)
  void push_msg(1: i64 from_, 2: i8 mtype, 3: string message, 4: i64 mid, 5: i32 time)
  void push_msgs(1: list<i64> members, 2: i64 from_, 3: i8 mtype, 4: string message, 5: i64 mid, 6: i32 time)
  void push_group_msg(1: i64 group_id, 2: i64 from_, 3: i8 mtype, 4: string message, 5: i64 mid, 6: i32 time)
  oneway void user_status(1: map<i64,bool> status)
  oneway void msg_receipt(1: i64 from_, 2: i64 mid, 3: i8 state)
  void push_broadcast_msg(1: i64 from_, 2: i8 mtype, 3: string message, 4: i64 mid, 5: i32 time)
  oneway void push_broadcast_note(1: i64 from_, 2: i8 mtype, 3: string message, 4: i32 time)
}

// The same pushes between servers, where each names its project and its receivers.
service lyrSrvPushService {
  oneway void drop(1: i32 project_id, 2: i64 to)
  oneway void kickout(1: i32 project_id, 2: i64 to, 3: string traceInfo)
  oneway void push_note(1: i32 project_id, 2: i64 to, 3: i8 mtype, 4: i64 from_, 5: string message, 6: i32 time)
  oneway void push_notes(1: i32 project_id, 2: set<i64> tos, 3: i64 from_, 4: i8 mtype, 5: string message, 6: i32 time)
  oneway void push_group_note(1: i32 project_id, 2: set<i64> to, 3: i8 mtype, 4: i64 group_id, 5: i64 from_,
                              6: string message, 7: i32 time)
  oneway void push_broadcast_note(1: i32 project_id, 2: set<i64> tos, 3: i64 from_, 4: i8 mtype, 5: string message,
                                  6: i32 time)
  void push_msg(1: i32 project_id, 2: i64 to, 3: i64 from_, 4: i8 mtype, 5: string message, 6: i64 mid, 7: i32 time,
                8: string traceInfo)
  void push_msgs(1: i32 project_id, 2: set<i64> tos, 3: i64 from_, 4: i8 mtype, 5: string message, 6: i64 mid,
                 7: i32 time, 8: string traceInfo)
  void push_group_msg(1: i32 project_id, 2: set<i64> to, 3: i64 group_id, 4: i64 from_, 5: i8 mtype, 6: string message,
                      7: i64 mid, 8: i32 time, 9: string traceInfo)
  oneway void user_status(1: i32 project_id, 2: map<i64,map<i64,bool>> status)
  oneway void msg_receipt(1: i32 project_id, 2: i64 to, 3: i64 from_, 4: i64 mid, 5: i8 state)
  void push_broadcast_msg(1: i32 project_id, 2: set<i64> tos, 3: i64 from_, 4: i8 mtype, 5: string message, 6: i64 mid,
                          7: i32 time, 8: string traceInfo)
  void push_group_broadcast_msg(1: i32 project_id, 2: i64 from_, 3: i64 group_id, 4: i8 mtype, 5: string message,
                                6: i64 mid, 7: i32 time, 8: string traceInfo)
}
