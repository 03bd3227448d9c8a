add_dependencies(service_tests local_server content)
set(process_for_each_test ON)  # they share the managers, and some wait long for the network
