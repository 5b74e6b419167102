namespace Wadi.Rules;

public abstract partial class BaseObject
{
    public override void BuildObjectData()
    {
        base.BuildObjectData();
        ObjectData data = objData;
        data.SetInt(43, shieldHitPoint);
        data.SetInt(44, objectHitPoint);
        data.SetInt(45, objectFutureHitPoint);
        data.SetInt(46, attackFrame);
        data.SetInt(47, dealDamageFrame);
        data.SetInt(48, waitFrame);
        data.SetBool(49, readyToAttack);
        data.SetInt(50, (int)objectDirection);
    }

    public override void SetSavedData(ObjectData data)
    {
        base.SetSavedData(data);
        shieldHitPoint = data.GetInt(43);
        objectHitPoint = data.GetInt(44);
        objectFutureHitPoint = data.GetInt(45);
        attackFrame = data.GetInt(46);
        dealDamageFrame = data.GetInt(47);
        waitFrame = data.GetInt(48);
        readyToAttack = data.GetBool(49);
        objectDirection = (ObjectDirection)data.GetInt(50);
    }

    /// <summary>Finds the others again, and shows what the new view has missed.</summary>
    public override void RestoreAction()
    {
        base.RestoreAction();
        if (IsSpell()) return;
        ApplyTransformPosition();
        if (objectHitPoint < objectMaxHitPoint || shieldHitPoint < _maxShieldHitPoint) ShowHealth();
        if (objectState == ObjectState.Freeze) ShowFreeze();
        else ShowState();
    }

    public override void AddTo(ref StateHash hash)
    {
        base.AddTo(ref hash);
        hash.Add(shieldHitPoint);
        hash.Add(objectHitPoint);
        hash.Add(objectFutureHitPoint);
        hash.Add(hardTarget?.objectIndex ?? -1);
        hash.Add(lastAttackFrame);
        hash.Add(isDamageDeal);
    }

    /// <summary>Whether another device saw the object as it is here.</summary>
    public bool IsObjectMatchComplete(ref ObjectBasicState ob) =>
        ob.objectType == objectType && ob.objectIndex == objectIndex && IsMatchProperties(ref ob);

    public bool IsMatchProperties(ref ObjectBasicState ob)
    {
        const float widthApart = 12, heightApart = 15;
        ob.isMatchHitPoint = objectHitPoint == ob.hitPoint;
        if (IsBuilding() || IsSpell())
        {
            ob.isMatchPos = true;
            return ob.isMatchHitPoint &= objectFutureHitPoint == ob.futureHitPoint;
        }
        var position = ob.shouldFlipPos ? -currentPosition : currentPosition;
        ob.isMatchPos = Math.Abs(position.X - ob.x) <= widthApart && Math.Abs(position.Y - ob.y) <= heightApart;
        return ob.isMatchHitPoint && ob.isMatchPos;
    }
}
