namespace Wadi.Sound;

/// <summary>Something in a definition that cannot be read, said so that its author finds it.</summary>
public sealed class DefinitionException(string message) : Exception(message);
