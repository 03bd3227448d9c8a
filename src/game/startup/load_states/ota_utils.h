// Names of bundles that the client treats in a way of their own.
#pragma once

#include <string>
#include <vector>

namespace OtaUtils {

// Gives bundle names to the code that treats them apart. SyncAssetBundleState::Enter hands the
// list to AssetBundleConfig as its const bundles, and the standard shader name as its shader
// bundle, before it asks for an update check. Both shader names are entries of the list as well.
inline constexpr const char* ShaderBundleName = "ota+art_shader";
inline constexpr const char* ShaderStandardBundleName = "ota+art_shader_standard";

/// Bundles that are never unloaded.
inline const std::vector<std::string> constBundles = {"ota+custom_artilleryartilleryman",
                                                      "ota+custom_artilleryman",
                                                      "ota+custom_maleman",
                                                      "ota+custom_malesniper",
                                                      "ota+custom_soldierraptor",
                                                      "ota+custom_womansniper",
                                                      "static+atlas_spritesstatic_common1s",
                                                      "static+atlas_spritesstatic_common1bgs",
                                                      ShaderBundleName,
                                                      ShaderStandardBundleName};

}  // namespace OtaUtils
