# Settings of a build that no source file may hold: keys and addresses. A release sets them with -D.
set(CLIENT_SERVER "http://127.0.0.1:8080/" CACHE STRING
    "Base address of the game server, with a slash at the end")
set(CLIENT_BODY_KEY "6c6f63616c2d7365727665722d6b6579" CACHE STRING
    "AES-128 key of request bodies, 32 hexadecimal digits")
set(CLIENT_BODY_VECTOR "00000000000000000000000000000000" CACHE STRING
    "Initialisation vector, 32 hexadecimal digits")
set(CLIENT_SUPPORT_KEY "local_support_00000000-0000-4000-8000-000000000000" CACHE STRING
    "App key of the customer-support service")
set(CLIENT_SAMPLE_LOG_SECRET "a secret of the local server" CACHE STRING
    "Signs analytics of the publisher's sample scene")
set(CLIENT_SCRIPT_KEY "" CACHE FILEPATH
    "Private Ed25519 key that signs downloaded scripts; the build makes its own if empty")
set(CLIENT_PRODUCT_NAME "Kingdom" CACHE STRING "The game's name, as customer support shows it")

file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/generated/build_settings.h @ONLY CONTENT
"// Written by CMake from the settings of the build.
#pragma once

namespace BuildSettings {
inline constexpr const char* DefaultServer = \"@CLIENT_SERVER@\";
inline constexpr const char* BodyCipherKey = \"@CLIENT_BODY_KEY@\";
inline constexpr const char* BodyCipherVector = \"@CLIENT_BODY_VECTOR@\";
inline constexpr const char* CustomerSupportKey = \"@CLIENT_SUPPORT_KEY@\";
inline constexpr const char* SampleLogSecret = \"@CLIENT_SAMPLE_LOG_SECRET@\";
inline constexpr const char* ProductName = \"@CLIENT_PRODUCT_NAME@\";
}  // namespace BuildSettings
")
