add_dependencies(ui_tests content)  # the game's windows are opened with their real templates and sprites
set(process_for_each_test ON)  # in a single one, the search for leaks crashed at the end
