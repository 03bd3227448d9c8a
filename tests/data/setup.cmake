add_test(NAME Schemas COMMAND ${Python3_EXECUTABLE} -B ${CMAKE_CURRENT_LIST_DIR}/schema_test.py)
set_tests_properties(Schemas PROPERTIES LABELS data)
