using System.Net;
using System.Net.Sockets;

namespace Wadi.Server;

/// <summary>All addresses that one person can easily have.</summary>
internal static class Household
{
    /// <summary>A line for both kinds of addresses dresses the old, short ones up as long ones.</summary>
    public static IPAddress Plain(IPAddress? address) => address is { IsIPv4MappedToIPv6: true } ? address.MapToIPv4() : address ?? IPAddress.None;

    /// <summary>One customer of a provider owns at least the lower half of the new, long addresses.</summary>
    public static IPAddress Of(IPAddress address)
    {
        if (address.AddressFamily != AddressFamily.InterNetworkV6) return address;
        byte[] bytes = address.GetAddressBytes();
        bytes.AsSpan(8).Clear();
        return new(bytes);
    }
}
