# The libraries that the client stands on, as one target.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(Boost 1.81 CONFIG REQUIRED COMPONENTS json)
find_package(OpenSSL REQUIRED)
find_package(CURL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(GTest REQUIRED)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(SDL2_MIXER REQUIRED IMPORTED_TARGET SDL2_mixer)
pkg_check_modules(SDL2_IMAGE REQUIRED IMPORTED_TARGET SDL2_image)
pkg_check_modules(ALSA REQUIRED IMPORTED_TARGET alsa)
pkg_check_modules(X11 REQUIRED IMPORTED_TARGET x11)
pkg_check_modules(XSS REQUIRED IMPORTED_TARGET xscrnsaver)
pkg_check_modules(XRANDR REQUIRED IMPORTED_TARGET xrandr)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(FRIBIDI REQUIRED IMPORTED_TARGET fribidi)
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2)
pkg_check_modules(LIBZIP REQUIRED IMPORTED_TARGET libzip)
pkg_check_modules(LUA REQUIRED IMPORTED_TARGET lua5.4)
pkg_check_modules(RE2 REQUIRED IMPORTED_TARGET re2)
pkg_check_modules(THRIFT REQUIRED IMPORTED_TARGET thrift)
pkg_check_modules(TINYGLTF REQUIRED IMPORTED_TARGET tinygltf)

add_library(dependencies INTERFACE)
target_link_libraries(dependencies INTERFACE
  Threads::Threads Boost::json OpenSSL::Crypto CURL::libcurl ZLIB::ZLIB PkgConfig::SDL2 PkgConfig::SDL2_MIXER
  PkgConfig::SDL2_IMAGE PkgConfig::FREETYPE PkgConfig::FRIBIDI PkgConfig::GLES PkgConfig::LIBZIP
  PkgConfig::LUA PkgConfig::X11 PkgConfig::XSS PkgConfig::XRANDR PkgConfig::ALSA
  PkgConfig::RE2 PkgConfig::THRIFT PkgConfig::TINYGLTF)
