add_dependencies(service_tests local_server)
set(process_for_each_test ON)  # the managers keep what earlier tests have sent
