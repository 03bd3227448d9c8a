// SubmitOrder: an order for real money to one of the services that sell something for days.
#pragma once

#include <any>
#include <string>

#include "framework/core/app_info_manager.h"
#include "framework/service/send_request.h"
#include "util/localization/globalization_code_converter.h"

/// `Request` is a "SubmitOrder"; its answer goes to IAPHelper::PayOrder.
template <class Request>
SentRequest SubmitOrder(const std::string& id, std::any userData) {
  const std::string& country = AppInfoManager::Instance().CountryCode;
  const std::string currency = GlobalizationCodeConverter::CountryCodeToCurrencyCode(country);
  return SendRequest(Request(id, AppInfoManager::PaymentChannel, country, currency, false),
                     Lockable::Screen(), std::move(userData));
}
