add_dependencies(gameui_tests content)  # the parts are tested on their authored templates
