# Mazes are made by the server and built by the client: the tests try both together.
target_link_libraries(dungeon_tests PRIVATE server_core)
plays_the_game()
