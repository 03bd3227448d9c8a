add_dependencies(city_tests local_server content)  # some tests play the sample city against the local server
