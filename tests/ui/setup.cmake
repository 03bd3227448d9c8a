add_dependencies(ui_tests content)  # the game's windows are opened with their real templates and sprites
