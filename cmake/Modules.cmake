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

# add_floor(NAME [ON BELOW] [LIBS ...])
#
# Builds src/NAME as an object library: from a static one the linker would drop the classes that only register
# themselves. Sources in src/NAME/screens become a second one, NAME_screens, so that the server links rules alone.
# A folder without sources gives an empty floor, so that the order of the house is readable in one place.
function(add_floor name)
	cmake_parse_arguments(FLOOR "" "ON" "LIBS" ${ARGN})
	file(GLOB rules CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
	file(GLOB screens CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/screens/*.cpp)
	add_part(${name} "${rules}")
	target_link_libraries(${name} INTERFACE ${FLOOR_LIBS})
	if(TARGET ${name}_objects)
		target_link_libraries(${name}_objects PRIVATE ${FLOOR_LIBS})
	endif()
	if(FLOOR_ON)
		target_link_libraries(${name} INTERFACE ${FLOOR_ON})
	endif()
	if(screens)
		add_part(${name}_screens "${screens}")
		target_link_libraries(${name}_screens INTERFACE ${name})
		set_property(GLOBAL APPEND PROPERTY screens ${name}_screens)
	endif()
endfunction()

# add_row(NAMES ... ON BELOW)
#
# Floors at one height. Their sources may use each other's rules, so whoever links one of them gets all.
function(add_row)
	cmake_parse_arguments(ROW "" "ON" "" ${ARGN})
	foreach(name ${ROW_UNPARSED_ARGUMENTS})
		add_floor(${name} ON ${ROW_ON})
	endforeach()
	foreach(name ${ROW_UNPARSED_ARGUMENTS})
		foreach(other ${ROW_UNPARSED_ARGUMENTS})
			if(TARGET ${other}_objects AND NOT other STREQUAL name)
				target_sources(${name} INTERFACE $<TARGET_OBJECTS:${other}_objects>)
			endif()
		endforeach()
	endforeach()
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
