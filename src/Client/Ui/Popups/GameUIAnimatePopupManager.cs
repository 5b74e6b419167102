using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>The large windows of the home screen that move.</summary>
public enum AnimatePopup { CardLevelUp, ArenaList, SearchOpponent, OpenChest, PlayerLevelUp }

/// <summary>One of them. None is built yet.</summary>
public abstract class BaseAnimatePopup : Component
{
    public abstract AnimatePopup animatePopupType { get; }
    public bool isOpening { get; protected set; }
    public abstract void Hide();
}

/// <summary>Shows and hides the large windows by their kind.</summary>
public sealed class GameUIAnimatePopupManager : Component
{
    private readonly BaseAnimatePopup[] animatePopups = [];

    public static GameUIAnimatePopupManager Instance =>
        TryInstance ?? throw new InvalidOperationException("The home screen has not been open yet.");

    public static GameUIAnimatePopupManager? TryInstance
    {
        get => (GameUIAnimatePopupManager?)Application.Current.Slot<GameUIAnimatePopupManager>();
        private set => Application.Current.Slot<GameUIAnimatePopupManager>() = value;
    }

    public void Init()
    {
        TryInstance = this;
        HideAll();
    }

    public void HideAll()
    {
        foreach (BaseAnimatePopup popup in animatePopups) popup.Hide();
        EventManager.Instance.TriggerEvent(new OnOpenPopupEvent(isOpen: false));
    }

    public void Hide(AnimatePopup animatePopupType)
    {
        foreach (BaseAnimatePopup popup in animatePopups) if (popup.animatePopupType == animatePopupType) popup.Hide();
        EventManager.Instance.TriggerEvent(new OnOpenPopupEvent(isOpen: false));
    }

    public BaseAnimatePopup? GetOpeningPopupByType(AnimatePopup animatePopupType) =>
        Array.Find(animatePopups, popup => popup.isOpening && popup.animatePopupType == animatePopupType);

    public bool HasOpeningPopup() => Array.Exists(animatePopups, static popup => popup.isOpening);
}
