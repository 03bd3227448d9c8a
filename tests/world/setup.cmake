target_link_libraries(world_tests PRIVATE server_world)
plays_the_game()
