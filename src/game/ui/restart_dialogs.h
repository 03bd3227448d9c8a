// Blocking windows, and the dialogs from which only a restart of the game leads on.
#pragma once

#include <cstdint>
#include <string>

namespace Utils {

// The slow-network blocker and the reconnection window.
void ShowWeakNetworkBlock();
void CloseNetworkBlock();
void ShowSyncNetworkBlock();
void HideSyncNetworkBlock();

/// Locks the screen and shows a blocker, for `timeout` seconds at most.
void ShowBlocker(float timeout);
void CloseBlocker();

/// Reports a fatal failure. From any thread; the dialog comes with the next frame. An empty content gives the
/// usual text about the network.
void RestartForNetError(int64_t code, const std::string& content, const std::string& message);
/// The same where files were not what they have to be. The restart checks all, and fetches those anew.
void RestartForDamagedFiles(int64_t code, const std::string& message);
/// A fatal failure at once, on the main thread.
void RestartForNetErrorThreadUnsafe(int64_t code, const std::string& content, const std::string& stackTrace,
                                    const std::string& message);
void RestartForDamagedFilesThreadUnsafe(int64_t code, const std::string& message);
/// With a second button that first deletes whatever can be fetched again.
void RestartForNetErrorThreadUnsafeWithClearCache(int64_t code, const std::string& content,
                                                  const std::string& stackTrace, const std::string& message);

/// The account has logged in on another device, which a restart here would put out.
void RestartForOtherDevice();

/// Such a dialog is open.
bool IsRestartAsked();

/// What may have caused a failure: files on the device, which can be fetched anew, or something else.
enum class Blame { Files, Others };
/// Pauses the game behind a dialog whose every way out restarts it. One such dialog at a time. Where files
/// are to blame, and the last restart for their sake hasn't helped, it has the second button, too.
void RestartGameConfirmUI(const std::string& title, const std::string& content, const std::string& confirm,
                          Blame blame);
void RestartGameConfirmUIWithClearCache(const std::string& title, const std::string& content,
                                        const std::string& confirm);
void RestartGame();
/// For a notice that the server has sent in place of an answer: at the start nothing goes on behind it.
void RestartUnlessArrived();
/// The game starts anew, and whatever asked for it has closed.
void NoteStart();
/// The start has got through.
void NoteArrival();

}  // namespace Utils
