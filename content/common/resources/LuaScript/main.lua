-- The first script. It runs once, before the login. What scripts may use stands in
-- src/game/shell/lua/bindings.

-- A restart of the game has dropped every listener, module and database: here scripts set up theirs again.
function Reset()
end
