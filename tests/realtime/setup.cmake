# The gate of the local server runs inside the tests.
target_sources(realtime_tests PRIVATE ${CMAKE_SOURCE_DIR}/server/realtime/gate.cpp
                                      ${CMAKE_SOURCE_DIR}/server/realtime/message_room.cpp)
