namespace Wadi.Engine;

/// <summary>
/// Base of everything the event bus carries. Made by the raiser for one dispatch; listeners do not keep it.
/// </summary>
public abstract record BaseUIEvent;

/// <summary>A listener for one class of events. Two are equal when they call the same method on the same object.</summary>
public delegate void EventDelegate<in T>(T e) where T : BaseUIEvent;

/// <summary>The bus's own wrapper around a listener.</summary>
public delegate void EventDelegate(BaseUIEvent e);
