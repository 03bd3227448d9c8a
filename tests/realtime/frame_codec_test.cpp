// Bytes on the real-time connection: frames, calls, message ids and translated addresses.
#include <gtest/gtest.h>
#include <thrift/transport/TTransportException.h>

#include "framework/realtime/async_manager.h"
#include "framework/realtime/common_service.h"
#include "framework/realtime/gate_protocol.h"
#include "framework/realtime/lyrGatedService.h"
#include "framework/realtime/lyrSrvPushService.h"
#include "framework/realtime/packet_base.h"
#include "framework/realtime/record_text.h"

namespace {

using namespace Lyr::Connection;
using Lyr::Rpc::GateProtocol;
using Lyr::Rpc::TAsyncManager;
using Lyr::Rpc::Container::PacketBase;
namespace CommonService = Lyr::Rpc::CommonService;

std::string Hex(std::span<const uint8_t> bytes) {
  std::string text;
  for (const uint8_t byte : bytes) {
    // Two digits and the terminating zero that snprintf adds make three characters; %02X keeps the
    // leading zero, so 5 becomes "05".
    char digits[3];
    std::snprintf(digits, sizeof digits, "%02X", byte);
    text += digits;
  }
  return text;
}

/// The payload that a call writes.
std::string Written(const std::function<void(lyrGatedServiceClient&)>& call) {
  // The packet is not encoded here, so Written() returns the payload alone, starting with the
  // Thrift message head and without a frame header in front.
  const auto packet = std::make_shared<PacketBase>();
  lyrGatedServiceClient client(std::make_shared<GateProtocol>(packet));
  call(client);
  return Hex(packet->Written());
}

TEST(FrameCodec, AnEmptyCallIsAHeaderAlone) {
  PacketBase packet;
  // Expected are 18 bytes: 0000000E counts the 14 that follow it, then come 0FFF, 0001, the number
  // 01020304, and a count of 0001 with the one four-byte word it announces.
  packet.seqNum = 0x01020304;
  packet.EncodePackage();
  EXPECT_EQ(Hex(packet.Written()), "0000000E0FFF000101020304000100000000");
}

TEST(FrameCodec, AOneWayCallTravelsAsACallWithoutANumber) {
  PacketBase packet;
  // Apart from the number, which reads FFFFFFFF, the bytes equal those of the ordinary call above,
  // so nothing else in the frame tells a reader that the call was one-way.
  packet.flags = CommonService::TRANSPORT_ONEWAY;
  packet.EncodePackage();
  EXPECT_EQ(Hex(packet.Written()), "0000000E0FFF0001FFFFFFFF000100000000");
}

TEST(FrameCodec, TheKeepAliveFrameIsAPingUnderTheNumberZero) {
  const auto packet = std::make_shared<PacketBase>();
  lyrGatedServiceClient(std::make_shared<GateProtocol>(packet)).send_p();
  // The header is made last because its length covers the payload that send_p() has already
  // written. Comparing with RAW_PING_BYTES keeps that ready-made frame in step with the codec.
  packet->seqNum = 0;
  packet->EncodePackage();
  EXPECT_EQ(Hex(packet->Written()), Hex(TAsyncManager::RAW_PING_BYTES));
}

TEST(FrameCodec, ReadsThePayloadBehindAnExtendedHeaderWhateverTheMagic) {
  PacketBase packet;
  // The length 20 is the 24 bytes less the length field itself. The number is 5, and the count 2
  // announces two words, 1,1,1,1 and 2,2,2,2, which have to be skipped before the payload "hi"
  // begins.
  packet.DecodePackage({0, 0, 0, 20, 7, 7, 0, 9, 0, 0, 0, 5, 0, 2, 1, 1, 1, 1, 2, 2, 2, 2, 'h', 'i'});
  EXPECT_EQ(packet.flags, CommonService::TRANSPORT_PUSH);
  EXPECT_EQ(packet.seqNum, 5);
  uint8_t payload[8];
  // Asking for more than is left is no error: read() hands out the two bytes there are and returns
  // their count.
  ASSERT_EQ(packet.read(payload, 8), 2u);
  EXPECT_EQ(payload[0], 'h');
}

TEST(FrameCodec, RefusesHeadersThatMakeNoSense) {
  PacketBase packet;
  // The length 5 matches the bytes behind it, but they end within the number, before the count of
  // header words.
  EXPECT_THROW(packet.DecodePackage({0, 0, 0, 5, 0x0F, 0xFF, 0, 1, 0}), std::out_of_range);
  // Here the count of header words is FFFF while only two bytes follow it. This must end in a
  // Thrift exception and not in a read beyond the frame.
  EXPECT_THROW(packet.DecodePackage({0, 0, 0, 12, 0x0F, 0xFF, 0, 1, 0, 0, 0, 1, 0xFF, 0xFF, 0, 0}),
               apache::thrift::TException);
}

TEST(GateCalls, AreWrittenByteForByte) {
  // The strict binary protocol opens a message with version 8001 and the message type, here 0001
  // for a call. Then come the length of the name, the name, a sequence id and the fields, each
  // with its type and its id, up to a closing 00.
  const std::string head = "80010001";
  EXPECT_EQ(Written([](auto& client) { client.send_delete_group(42); }),
            head + "0000000C" + "64656C6574655F67726F7570" + "00000000" + "0A0001000000000000002A" + "00");
  // The sum is 4 bytes of head, 4 of name length, 17 of name, 4 of sequence id and 1 closing byte.
  // The text has two digits per byte, hence the division.
  EXPECT_EQ(Written([](auto& client) { client.send_check_offline_msg(); }).size() / 2, 30u);
  // A note is no one-way message on the wire, and a type above 127 keeps its bits.
  EXPECT_EQ(Written([](auto& client) { client.send_send_note(0, static_cast<int8_t>(200), "hi"); }),
            head + "00000009" + "73656E645F6E6F7465" + "00000000" + "0A00010000000000000000" + "030002C8" +
                "0B0003000000026869" + "00");
  // A list of records: kind, number, then each record whole.
  friendPair pair;
  pair.__set_uidA(1);
  pair.__set_uidB(2);
  // Only the end is compared, since the head is covered above. 0F0002 opens field 2 as a list, 0C
  // says its elements are records and 00000001 how many; the last two zero bytes close the record
  // and then the arguments.
  const std::string written = Written([&](auto& client) { client.send_friend_changed(1, {pair}); });
  EXPECT_TRUE(
      written.ends_with("030001010F00020C00000001"
                        "0A00010000000000000001"
                        "0A00020000000000000002"
                        "0000"))
      << written;
}

TEST(GateCalls, HistoryQueriesCarryOnlyWhatWasSet) {
  MsgParamGroup query;
  query.__set_group_id(7);
  // A zero that was set is still written, as 08000200000000, whereas fields that nobody set are
  // missing altogether: after field 2 comes field 7, the set holding the single byte 64, which is
  // 100.
  query.__set_num(0);
  query.__set_mtypes({100});
  const std::string written = Written([&](auto& client) { client.send_get_group_history_msg_new(query); });
  EXPECT_TRUE(written.ends_with("0C00010A00010000000000000007080002000000000E00070300000001640000"))
      << written;
}

TEST(GateCalls, AHugeListAnnouncedByAFewBytesIsRefusedBeforeMemoryIsTakenForIt) {
  for (const uint8_t kind : {uint8_t{12}, uint8_t{10}}) {  // records and numbers
    // get_p2p_history_msg_new_result { 0: MsgResultP2P { 3: list of 536,870,913 } }
    std::vector<uint8_t> frame(18);
    // The header takes 18 bytes, 14 fixed ones and the single word announced here. The length
    // stays zero, and DecodePackage() has to accept that, because it runs outside the
    // EXPECT_THROW.
    frame[13] = 1;
    // The result record is read directly, so the body starts at its field 0 without a message
    // name. The count 0x20000001 promises 536,870,913 elements, over 4 GB for eight-byte numbers,
    // yet no byte follows it.
    const uint8_t body[] = {12, 0, 0, 15, 0, 3, kind, 0x20, 0, 0, 1};
    frame.insert(frame.end(), std::begin(body), std::end(body));
    const auto packet = std::make_shared<PacketBase>();
    packet->DecodePackage(frame);
    GateProtocol protocol(packet);
    lyrGatedService_get_p2p_history_msg_new_result result;
    EXPECT_THROW(result.read(&protocol), apache::thrift::TException);
  }
}

TEST(ServerPushes, EvenOneWayOnesAreWrittenAsCalls) {
  const auto packet = std::make_shared<PacketBase>();
  // The type in the head is 0001, a call, where Thrift has 0004 for one-way messages. The
  // arguments follow as a four-byte 7 and an eight-byte 42.
  lyrSrvPushServiceClient(std::make_shared<GateProtocol>(packet)).drop(7, 42);
  EXPECT_EQ(Hex(packet->Written()),
            "80010001000000046472"
            "6F70"
            "00000000"
            "08000100000007"
            "0A0002000000000000002A"
            "00");
}

TEST(RecordText, ShowsFieldsByNameAndNeverTheToken) {
  lyrGatedService_send_msg_args message;
  message.to = 5;
  message.mid = 7;
  message.mtype = 100;
  message.message = "hi";
  EXPECT_EQ(ToText(message), "send_msg_args(to: 5,mid: 7,mtype: 100,message: hi)");
  lyrGatedService_auth_args login;
  login.auth_token = "secret";
  // A map is shown by its number of entries, so this one pair becomes [1] and its contents stay
  // out of the text.
  login.kv = {{"a", "b"}};
  EXPECT_EQ(ToText(login), "auth_args(project_id: 0,uid: 0,auth_token: ***,version: ,kv: [1])");
  EXPECT_EQ(ToText(lyrGatedService_check_offline_msg_args()), "check_offline_msg_args()");
  MsgParam page;
  // Unlike the binary form, the text also lists fields that were not set, with their default
  // values.
  page.__set_num(20);
  EXPECT_EQ(ToText(page), "MsgParam(msg_type: 0,from_xid: 0,num: 20,offset: 0)");
}

TEST(MessageId, IsTheTimeAndEightDigits) {
  // Each byte gives one digit, 10 a 1 and 9 a 0, so 11111110 is appended to the ten digits of the
  // time. The 18 digits fit into an int64_t.
  const std::array<uint8_t, 8> tens = {10, 10, 10, 10, 10, 10, 10, 9};
  EXPECT_EQ(CommonService::GenID(1600000000, tens), 160000000011111110);
  // Two calls in a row mostly fall into the same second, so the digits have to tell the ids apart.
  EXPECT_NE(CommonService::GenID(), CommonService::GenID());
}

TEST(TranslatedAddress, StandsForEveryDottedAddress) {
  const std::pair<const char*, const char*> cases[] = {
      {"192.0.2.33", "64:ff9b::c000:221"},
      {"10.0.0.1", "64:ff9b::a00:1"},
      {"1.2.3", ""},
      {"256.1.1.1", ""},
      {"1.2.3.4.5", ""},
      {"1.2.3.x", ""},
      {"::1", ""},
      {"", ""},
  };
  for (const auto& [address, expected] : cases) {
    EXPECT_EQ(CommonService::ConvertToIpv6(address), expected) << address;
  }
}

}  // namespace
