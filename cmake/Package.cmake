# What `cmake --install` installs. cmake/Places.cpp finds the game's files there.
set(files share/marigold-cards)
install(TARGETS marigold DESTINATION bin)
install(DIRECTORY assets DESTINATION ${files} REGEX ${not_packaged} EXCLUDE)
install(FILES ${static_database} DESTINATION ${files}/assets)
install(DIRECTORY backend/content DESTINATION ${files}/backend PATTERN README.md EXCLUDE)
file(GLOB desktop_files CONFIGURE_DEPENDS desktop/*.csb desktop/*.txt)
install(FILES ${desktop_files} DESTINATION ${files}/desktop)
install(DIRECTORY desktop/menu/ DESTINATION share)
