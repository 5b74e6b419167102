using System.Net;
using System.Net.Sockets;

namespace Wadi.Server;

/// <summary>All addresses that one person can easily have.</summary>
internal static class Household
{
    /// <summary>One customer of a provider owns at least the lower half of the new, long addresses.</summary>
    public static IPAddress Of(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) return address.MapToIPv4();
        if (address.AddressFamily != AddressFamily.InterNetworkV6) return address;
        byte[] bytes = address.GetAddressBytes();
        bytes.AsSpan(8).Clear();
        return new(bytes);
    }
}
