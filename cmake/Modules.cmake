# One precompiled header with the standard library serves the whole project.
add_library(precompiled STATIC ${CMAKE_SOURCE_DIR}/cmake/precompiled.cpp)
target_precompile_headers(precompiled PRIVATE ${CMAKE_SOURCE_DIR}/cmake/precompiled.h)
# ccache would read all of its hundred megabytes for each source file. This tells as much: what it was made of.
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS cmake/precompiled.h)
file(SHA256 ${CMAKE_SOURCE_DIR}/cmake/precompiled.h precompiled_hash)
file(TIMESTAMP ${CMAKE_CXX_COMPILER} compiler_time UTC)
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/precompiled.dir/cmake_pch.hxx.gch.sum
     CONTENT "${precompiled_hash} ${CMAKE_CXX_COMPILER_VERSION} ${compiler_time}" @ONLY)

function(use_precompiled target)
	target_precompile_headers(${target} REUSE_FROM precompiled)
endfunction()

# add_floor(FOLDER [ON FLOORS ...] [LIBS ...])
#
# Builds src/FOLDER as an object library: from a static one the linker would drop the classes that only register
# themselves. A folder without sources gives an empty floor, so that the order of the house is readable in one place.
function(add_floor folder)
	cmake_parse_arguments(FLOOR "" "" "ON;LIBS" ${ARGN})
	string(JOIN " " line ${folder} ${FLOOR_ON})
	set_property(GLOBAL APPEND PROPERTY floors ${line})
	string(REPLACE / _ name ${folder})
	string(REPLACE / _ below "${FLOOR_ON}")
	file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
	add_part(${name} "${sources}")
	target_link_libraries(${name} INTERFACE ${below} ${FLOOR_LIBS})
	if(TARGET ${name}_objects)
		target_link_libraries(${name}_objects PRIVATE ${FLOOR_LIBS})
	endif()
endfunction()

# Refuses includes that do not go down, before anything is compiled. To be called after the last floor.
function(check_floors)
	get_property(floors GLOBAL PROPERTY floors)
	string(REPLACE ";" "\n" floors "${floors}")
	file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/floors.txt CONTENT "${floors}\n")
	file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*.h ${CMAKE_SOURCE_DIR}/src/*.cpp)
	add_custom_command(OUTPUT includes.checked
		COMMAND ${CMAKE_SOURCE_DIR}/scripts/includes ${CMAKE_BINARY_DIR}/floors.txt
		COMMAND ${CMAKE_COMMAND} -E touch includes.checked
		DEPENDS ${CMAKE_SOURCE_DIR}/scripts/includes ${CMAKE_BINARY_DIR}/floors.txt ${sources}
		COMMENT "Checking that includes go down")
	add_custom_target(includes DEPENDS includes.checked)
	add_dependencies(precompiled includes) # which everything waits for
endfunction()

function(add_part name sources)
	add_library(${name} INTERFACE)
	target_include_directories(${name} INTERFACE ${CMAKE_SOURCE_DIR}/src)
	if(sources)
		add_library(${name}_objects OBJECT ${sources})
		target_include_directories(${name}_objects PRIVATE ${CMAKE_SOURCE_DIR}/src)
		use_precompiled(${name}_objects)
		target_sources(${name} INTERFACE $<TARGET_OBJECTS:${name}_objects>)
	endif()
endfunction()
