// Catalogue, purchases and orders.
#include "sdk/pl_payment.h"

#include "engine/log.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_object_to_dictionary_helper.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_utils.h"

namespace {

void Report(const std::string& message) {
  PLSDK::GetInstance().report(message);
}

PLIAPProduct ReadProduct(const Json& entry) {
  if (!entry["price_amount_micros"].IsNumber() && !entry["price_amount_micros"].IsText()) {
    throw std::runtime_error("product without a price: " + entry["productId"].AsText());
  }
  return {entry["productId"].AsText(),           entry["title"].AsText(),
          entry["description"].AsText(),         entry["price_currency_code"].AsText(),
          entry["price_amount_micros"].AsLong(), entry["price"].AsText()};
}

}  // namespace

std::string PLPaymentChannelExtension::lowercaseToString(PLPaymentChannel channel) {
  static constexpr const char* Names[] = {"googleplay", "apple",  "wxpay",  "alipay",
                                          "onestore",   "amazon", "samsung"};
  const auto index = static_cast<size_t>(channel);
  return index < std::size(Names) ? Names[index] : "unknown";
}

std::string PLPaymentChannelExtension::uppercaseToString(PLPaymentChannel channel) {
  std::string name = lowercaseToString(channel);
  std::transform(name.begin(), name.end(), name.begin(),
                 [](char letter) { return static_cast<char>(letter - 32); });
  return name;
}

PLPayment& PLPayment::GetInstance() {
  static PLPayment instance;
  return instance;
}

void PLPayment::initPaymentModule(const std::string& appId, const std::string& callbackId,
                                  const std::string& serverUrl) {
  paymentAppId = appId;
  paymentCallbackId = callbackId;
  paymentServerUrl = serverUrl + "/payment/callback";
  paymentChannel = "googleplay";
  const auto& data = PLSDK::GetInstance().plAppData;
  packageChannel = data ? data->pkg_channel : "";
}

void PLPayment::initAllIAPProducts(bool isAppStoreChannel, const std::vector<std::string>& productIdsList,
                                   InitHandler initProductsHandler) {
  _initHandler = std::move(initProductsHandler);
  Json ids = Json::Array();
  for (const std::string& id : productIdsList) {
    ids.Add(id);
  }
  if (isAppStoreChannel) {
    PLInternal::paymentInit(
        ids.Write(), [this](const std::string& text) { OnCatalogue(text); },
        [this](const std::string& text) { OnStorePay(text); },
        [this](const std::string& text) { OnConsumed(text); });
    return;
  }
  PLInternal::paymentInit(
      ids.Write(), nullptr, [this](const std::string& text) { OnChannelPay(text); }, nullptr);
  _initHandler(0, "Payment init success", iapProducts);
}

void PLPayment::OnCatalogue(const std::string& text) {
  const Json answer = Json::Parse(text);
  if (!answer.IsObject()) {
    return;
  }
  if (const int32_t code = answer["errorCode"].AsInt(); code != 0) {
    _initHandler(code, answer["errorMessage"].AsText(), iapProducts);
    Report("IAP init result error = " + std::to_string(code));
    return;
  }
  try {
    for (const Json& entry : answer["products"].Items()) {
      PLIAPProduct product = ReadProduct(entry);
      if (iapProducts.contains(product.productId)) {
        engine::Log(engine::LogKind::Message,
                    "[PLPayment] paymentInit: remove cached productId = " + product.productId);
      }
      iapProducts[product.productId] = product;
    }
  } catch (const std::exception& problem) {
    engine::Log(engine::LogKind::Warning,
                std::string("[PLPayment] paymentInit exception = ") + problem.what());
    _initHandler(CatalogueUnreadable, "payment init error", iapProducts);
    Report("IAP init result deserialize error !");
    return;
  }
  _initHandler(0, "payment init success", iapProducts);
  SendWaitingOrders();
}

void PLPayment::pay(PLPaymentChannel channel, const std::string& productId,
                    const std::string& developerPayload, const std::string& paymentExtJsonString,
                    PayHandler payHandler) {
  _payHandler = std::move(payHandler);
  switch (channel) {
    case PLPaymentChannel::GooglePlayIAP:
    case PLPaymentChannel::AppleIAP:
      PLInternal::pay(productId, developerPayload);
      break;
    case PLPaymentChannel::Wxpay:
    case PLPaymentChannel::Alipay:
      PLInternal::payExt(PLPaymentChannelExtension::lowercaseToString(channel), productId, developerPayload,
                         paymentExtJsonString);
      break;
    default:
      break;
  }
}

void PLPayment::awaitEarlierPurchases(PayHandler handler) {
  if (!_payHandler) {
    _payHandler = std::move(handler);
  }
}

void PLPayment::consumePurchase(const std::string& purchaseJsonString) {
  PLInternal::consumPurchase(purchaseJsonString);
}

bool PLPayment::IsAwaited(const std::string& productId) const {
  return std::ranges::any_of(payResultJObjects, [&productId](const auto& entry) {
    const Order& order = entry.second;
    return !order.isAccepted && !order.isRefused && order.payResult["productId"].AsText() == productId;
  });
}

void PLPayment::Buyer::Complete(const Buyer& other) {
  kvid = kvid.empty() ? other.kvid : kvid;
  gameUserId = gameUserId.empty() ? other.gameUserId : gameUserId;
}

void PLPayment::passportUserLoggedIn(const std::string& kvid, int64_t) {
  _buyer.kvid = kvid;
}

void PLPayment::gameServerUserLoggedIn(const std::string& gameUserId, const std::optional<std::string>&,
                                       const std::string& gameServerId, const std::string&,
                                       const std::string&, const std::string&) {
  _buyer.gameUserId = gameUserId;
  _gameServerId = gameServerId;
}

void PLPayment::FailPay(int32_t code, const std::string& message, const std::string& report) {
  _payHandler(code, message, {}, {});
  Report(report);
}

void PLPayment::OnStorePay(const std::string& text) {
  std::string problem;
  const Json answer = Json::Parse(text, &problem);
  if (!problem.empty()) {
    return;
  }
  const Json* code = answer.Find("errorCode");
  if (code == nullptr) {
    constexpr const char* Unreadable = "Pay response data parse exception !";
    FailPay(PayAnswerUnreadable, Unreadable, Unreadable);
    return;
  }
  if (code->AsInt() != 0) {
    FailPay(code->AsInt(), answer["errorMessage"].AsText(),
            "IAP pay  payResponse error = " + std::to_string(code->AsInt()));
    return;
  }
  const std::string orderId = answer["order_id"].AsText();
  const std::string productId = answer["productId"].AsText();
  if (!orderId.empty() && !productId.empty()) {
    payResultJObjects.try_emplace(orderId, Order{.payResult = answer}).first->second.isLate = false;
    sendPaymentRequest(productId, orderId, answer);
  }
}

Json PLPayment::OrderBody(const PLIAPProduct& product, const Json& payResult, const Buyer& buyer) const {
  const auto& data = PLSDK::GetInstance().plAppData;
  Json body = data ? PLObjectToDictionaryHelper::ToDictionary(*data) : Json::Object();
  if (!payResult["payload"].IsNull()) {
    body.Set("order_id", payResult["payload"].AsText());
  }
  body.Set("amount", static_cast<double>(product.price) / 1'000'000);
  body.Set("currency", product.currency);
  const std::pair<const char*, const std::string&> known[] = {{"kvid", buyer.kvid},
                                                              {"game_uid", buyer.gameUserId},
                                                              {"appid", paymentAppId},
                                                              {"appservid", paymentCallbackId},
                                                              {"package_channel", packageChannel}};
  for (const auto& [name, value] : known) {
    if (!value.empty()) {
      body.Set(name, value);
    }
  }
  body.Set("channel", paymentChannel);
  return body;
}

void PLPayment::sendPaymentRequest(const std::string& productId, const std::string& iapOrderId,
                                   const Json& payResult) {
  const auto order = payResultJObjects.find(iapOrderId);
  if (order != payResultJObjects.end()) {
    order->second.buyer.Complete(_buyer);
  }
  const auto product = iapProducts.find(productId);
  if (product == iapProducts.end() || payResult.IsNull()) {
    constexpr const char* Unknown = "Payment productId not found !";
    FailPay(ProductUnknown, Unknown, Unknown);
    return;
  }
  if (!payResult.Has("payload")) {
    FailPay(ConnectionFailed, "Payment request, http connect error !", "Payment request data error !");
    return;
  }
  Buyer buyer = _buyer;
  if (order != payResultJObjects.end()) {
    order->second.isOnItsWay = true;
    buyer = order->second.buyer;
  }
  const PLHttpRequestData request{.url = paymentServerUrl,
                                  .headersDict = {{"Content-Type", "application/json"}},
                                  .requestContent = OrderBody(product->second, payResult, buyer).Write()};
  PLSDK::GetInstance().getHttpAPI().Send(
      request, [this, productId, iapOrderId, payResult](bool success, const PLHttpResponseData& response) {
        if (const auto sent = payResultJObjects.find(iapOrderId); sent != payResultJObjects.end()) {
          sent->second.isOnItsWay = false;
        }
        if (success) {
          OnOrderAnswer(productId, iapOrderId, payResult, response.responseContent);
        } else {
          constexpr const char* Problem = "Payment request, http connect error !";
          OnOrderLost(iapOrderId, ConnectionFailed, Problem);
        }
      });
}

bool PLPayment::PostAgainLater(const std::string& iapOrderId) {
  constexpr float SecondsUntilNextPost = 15;
  _nextPost.Stop();  // one for all that wait, or several late orders would be told ever more often
  _nextPost = engine::DelayedCall(nullptr, SecondsUntilNextPost, [] { GetInstance().SendWaitingOrders(); });
  const auto order = payResultJObjects.find(iapOrderId);
  return order == payResultJObjects.end() || !std::exchange(order->second.isLate, true);
}

void PLPayment::OnOrderLost(const std::string& iapOrderId, int32_t code, const std::string& problem) {
  if (PostAgainLater(iapOrderId)) {
    FailPay(code, problem, problem);
  }
}

void PLPayment::OnOrderAnswer(const std::string& productId, const std::string& iapOrderId,
                              const Json& payResult, const std::string& content) {
  const Json answer = Json::Parse(content);
  if (!answer["code"].IsNumber() && !answer["code"].IsText()) {
    OnOrderLost(iapOrderId, OrderAnswerUnreadable, "Payment answer unreadable !");
    return;
  }
  const int32_t code = answer["code"].AsInt(OrderAnswerUnreadable);
  const auto order = payResultJObjects.find(iapOrderId);
  if (order != payResultJObjects.end()) {
    order->second.isRefused = code != 0;
  }
  if (code == 0 && order != payResultJObjects.end()) {
    order->second.isAccepted = true;
    // Only now: a purchase that is consumed before the player has got what it is for can't be reported again.
    consumePurchase(order->second.payResult.Write());
  }
  if (code == 0 || PostAgainLater(iapOrderId)) {
    _payHandler(code, answer["msg"].AsText(), productId, payResult["payload"].AsText());
  }
}

void PLPayment::SendWaitingOrders() {
  const auto orders = payResultJObjects;
  for (const auto& [orderId, order] : orders) {
    if (!order.isOnItsWay && !order.isAccepted) {
      sendPaymentRequest(order.payResult["productId"].AsText(), orderId, order.payResult);
    }
  }
}

void PLPayment::OnConsumed(const std::string& text) {
  payResultJObjects.erase(Json::Parse(text)["order_id"].AsText());
}

void PLPayment::OnChannelPay(const std::string& text) {
  const Json answer = Json::Parse(text);
  if (!answer.IsObject()) {
    return;
  }
  const int32_t code = answer["code"].AsInt(PayAnswerUnreadable);
  if (code == 0) {
    _payHandler(0, answer["msg"].AsText(), answer["productId"].AsText(), answer["payload"].AsText());
  } else {
    _payHandler(code, answer["msg"].AsText(), {}, {});
  }
}
