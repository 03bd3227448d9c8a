add_test(NAME Floors COMMAND ${Python3_EXECUTABLE} -B ${CMAKE_CURRENT_LIST_DIR}/floors_test.py)
set_tests_properties(Floors PROPERTIES LABELS base)
