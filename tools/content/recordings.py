"""Records the tutorial's offline server: what the local game server answers to a new player's first steps.

The first steps of a new player run on the device, against these recordings. They are made anew when a table
of the content or the server has changed, so that their rows always fit.
"""
import json
import pathlib
import subprocess
import urllib.request

ACCOUNT = 1
TIME = 1893996000
# What the client asks on its way into the city: service, method, and whether it must be answered by the
# server.
QUERIES = [("Loader", "Main"), ("Loader", "Branch")]
PRIVATE = ("token", "chat_token")
NO_PROXY = urllib.request.build_opener(urllib.request.ProxyHandler({}))  # the server is on this machine


class Server:
    """A local game server for the length of a recording, with one new player."""

    def __init__(self, program, content):
        self._process = subprocess.Popen(
            [program, "--attached", "--control", "--port", "0", "--content", content, "--account", "new", "--still",
             "--seed", "1",
             "--time", str(TIME)], stdin=subprocess.PIPE, stdout=subprocess.PIPE, text=True)
        self._address = self._process.stdout.readline().strip()
        self._sequence = 0
        self.token = ""

    def __enter__(self):
        return self

    def __exit__(self, *_):
        self._process.stdin.close()
        self._process.wait()

    def _post(self, path, body):
        request = urllib.request.Request(self._address + path, json.dumps(body).encode())
        with NO_PROXY.open(request, timeout=60) as answer:
            return json.load(answer)

    def skip(self, seconds):
        self._post("/control/clock", {"skip": seconds})

    def query(self, service, method, **arguments):
        return self._post("/api/", {"method": method, "service": service,
                                    "param": {"token": self.token, **arguments}})

    def command(self, operation, arguments):
        self._sequence += 1
        return self._post("/api/", {"service": "Call", "method": "Commit", "seq": self._sequence,
                                    "param": {"op": operation, "args": arguments, "token": self.token}})


def _arguments(order):
    """As the client sends them."""
    slot = {"i_slot": order["Slot"]}
    return {
        "City:AddObject": {"i_building_type": order["Building"], **slot, "instant": False, "diamond": 0},
        "City:UpgradeObject": {**slot, "instant": False, "diamond": 0},
        "City:TrainTroop": {"i_troop": order["Troop"], "count": order["Count"], **slot, "diamond": 0,
                            "instant": False},
        "City:CollectTroop": slot,
    }[order["Operation"]]


def _anonymous(value, player):
    """The device's player has no number yet, and no session."""
    if isinstance(value, list):
        return [_anonymous(item, player) for item in value]
    if isinstance(value, dict):
        return {name: 0 if name == "uid" and item == player else _anonymous(item, player)
                for name, item in value.items() if name not in PRIVATE}
    return value


def _shortened(answer, seconds):
    """Gives the answer's job that many seconds, and tells how many it really takes."""
    longest = 0
    for job in answer.get("data", {}).get("set", {}).get("user_job", []):
        longest = max(longest, job["time_end"] - job["time_start"])
        job["time_end"] = job["time_start"] + seconds
    return longest


def _record(program, content, orders):
    with Server(program, content) as server:
        login = server.query("Call", "Init", kvid=ACCOUNT, empty_city=True, lang="en")
        player, server.token = login["payload"]["uid"], login["payload"]["token"]
        records = [{"request": {"method": "Init"}, "response": login}]
        records += [{"request": {"method": method}, "response": server.query(service, method)}
                    for service, method in QUERIES]
        for order in orders:
            arguments = _arguments(order)
            answer = server.command(order["Operation"], arguments)
            if answer["ok"] != 1:
                raise RuntimeError(f"the tutorial's {order['Operation']} was refused: {answer.get('msg')}")
            record = {"id": order["Id"], "response": answer,
                      "request": {"method": "Commit", "param": {"op": order["Operation"], "args": arguments}}}
            if order["Seconds"]:
                server.skip(_shortened(answer, order["Seconds"]) + 1)
                end = server.query("Test", "Get")
                record.update(delayPush={name: end[name] for name in ("data", "cmds") if name in end},
                              delayTime=order["Seconds"])
            records.append(record)
        arguments = {"id": "event_fallen_knight"}
        records.append({"id": "default_battle", "response": server.command(
            "Player:BattleAnimation", arguments),
                        "request": {"method": "Commit", "param": {"op": "Player:BattleAnimation",
                                                                  "args": arguments}}})
    for record in records:
        record["response"].pop("time", None)  # the device's clock is right
        record["response"].pop("uid", None)
        for command in record["response"].get("cmds", []):
            if command["cmd"] == "Activity:GetList":
                command["payload"] = []  # these events would begin years from now
    return {"Records": _anonymous(records, player)}


def make(program, content, orders, target):
    """Writes the recordings into the folder `target`."""
    pathlib.Path(target, "LocalServerConfig.json").write_text(
        json.dumps(_record(program, content, orders), ensure_ascii=False, indent=1) + "\n", encoding="utf-8")
