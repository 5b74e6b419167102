namespace Wadi.Engine;

/// <summary>A room that the client is in, as the server has told of it so far.</summary>
public sealed class NetRoom(string name)
{
    private readonly OrderedDictionary<string, NetUser> _users = [];

    public string Name { get; } = name;
    public NetObject Variables { get; } = [];
    public IReadOnlyCollection<NetUser> Users => _users.Values;

    public NetUser? Find(string user) => _users.GetValueOrDefault(user);

    internal void Add(NetUser user) => _users[user.Name] = user;
    internal void Remove(NetUser user) => _users.Remove(user.Name);
}

/// <summary>Somebody in a room, the client itself included.</summary>
public sealed class NetUser(string name)
{
    public string Name { get; } = name;
    public NetObject Variables { get; } = [];
}
