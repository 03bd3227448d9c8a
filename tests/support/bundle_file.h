// Writes bundle files for tests.
#pragma once

#include <zip.h>

#include <map>
#include <stdexcept>
#include <string>

// Packs the given files into a new zip archive, replacing an old one, and stores the bundle's name
// as the archive comment.
inline void WriteBundle(const std::string& path, const std::string& name,
                        const std::map<std::string, std::string>& files) {
  zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  if (archive == nullptr) {
    throw std::runtime_error("can't write " + path);
  }
  for (const auto& [file, content] : files) {
    // The 0 leaves the buffer with the caller; it is read only in zip_close, so the contents must
    // live until then.
    zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
    zip_file_add(archive, file.c_str(), source, ZIP_FL_OVERWRITE);
  }
  zip_set_archive_comment(archive, name.data(), static_cast<zip_uint16_t>(name.size()));
  if (zip_close(archive) != 0) {
    throw std::runtime_error("can't write " + path);
  }
}
