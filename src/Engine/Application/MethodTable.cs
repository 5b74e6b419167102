using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Wadi.Engine;

/// <summary>
/// Calls a method by its name, with one argument or none. Each class's methods are looked up once; a name that the
/// class lacks, or an argument that does not fit, is passed over in silence, and a fault inside is logged.
/// </summary>
public static class MethodTable
{
    private delegate void Call(object target, object? argument);

    private sealed record Entry(Type? Takes, Call Run);

    // Derived from the classes alone, so sharing it between applications is safe.
    private static readonly ConcurrentDictionary<(Type, string), Entry?> Known = new();

    /// <summary>Returns whether the object has such a method.</summary>
    public static bool Invoke(object target, string method, object? argument = null)
    {
        Entry? entry = Known.GetOrAdd((target.GetType(), method), static key => Find(key.Item1, key.Item2));
        if (entry == null || entry.Takes != null && !Fits(argument, entry.Takes)) return false;
        Guard.Run((entry, target, argument, method), static at => at.entry.Run(at.target, at.argument), static at => $"{at.target.GetType().Name}.{at.method}");
        return true;
    }

    private static bool Fits(object? argument, Type type) =>
        argument == null ? !type.IsValueType || Nullable.GetUnderlyingType(type) != null : type.IsInstanceOfType(argument);

    private static Entry? Find(Type type, string name)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (Type? level = type; level != null && level != typeof(object); level = level.BaseType)
            foreach (MethodInfo method in level.GetMethods(own))
                if (method.Name == name && !method.IsGenericMethod && method.GetParameters() is { Length: <= 1 } takes)
                    return new(takes.Length == 1 ? takes[0].ParameterType : null, Compile(method, takes));
        return null;
    }

    private static Call Compile(MethodInfo method, ParameterInfo[] takes)
    {
        ParameterExpression target = Expression.Parameter(typeof(object)), argument = Expression.Parameter(typeof(object));
        Expression self = Expression.Convert(target, method.DeclaringType!);
        Expression call = takes.Length == 0
            ? Expression.Call(self, method)
            : Expression.Call(self, method, Expression.Convert(argument, takes[0].ParameterType));
        return Expression.Lambda<Call>(Expression.Block(typeof(void), call), target, argument).Compile();
    }
}
