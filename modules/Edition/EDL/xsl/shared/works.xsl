<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:template name="repairs">
    <xsl:param name="works" select="$edition/tenantVisitWorks/tenantVisitWork"/>
    <xsl:param name="total" select="$works/totalAmount"/>
    <xsl:param name="tenant-total" select="$works/tenantAmount"/>
    <table>
      <thead>
        <tr class="top">
          <th class="w12">Corps d'état</th>
          <th class="w12">Pièce</th>
          <th>Libellé</th>
          <th class="n4">Qté</th>
          <th class="n7">Px Un</th>
          <th class="n7">Px TTC</th>
          <th class="n7">% Loc</th>
          <th class="n7">Px Loc</th>
        </tr>
      </thead>
      <tbody>
        <xsl:for-each select="$works">
          <tr>
            <td><xsl:apply-templates select="priceScheduleLine/article/buildingTrade" mode="trade"/></td>
            <td><xsl:apply-templates select="visitRoom/room" mode="name"/></td>
            <td><xsl:apply-templates select="priceScheduleLine/article/label"/></td>
            <td class="number">
              <xsl:apply-templates select="quantity" mode="figure"/>
              <xsl:apply-templates select="priceScheduleLine/measurementUnit/code"/>
            </td>
            <td class="number"><xsl:apply-templates select="unitPrice" mode="amount"/></td>
            <td class="number"><xsl:apply-templates select="totalAmount" mode="amount"/></td>
            <td class="number"><xsl:apply-templates select="tenantPart" mode="share"/></td>
            <td class="number"><xsl:apply-templates select="tenantAmount" mode="amount"/></td>
          </tr>
        </xsl:for-each>
        <tr class="total">
          <th colspan="5">Total</th>
          <td class="number">
            <xsl:call-template name="sum">
              <xsl:with-param name="of" select="$total"/>
            </xsl:call-template>
          </td>
          <td/>
          <td class="number">
            <xsl:call-template name="sum">
              <xsl:with-param name="of" select="$tenant-total"/>
            </xsl:call-template>
          </td>
        </tr>
      </tbody>
    </table>
  </xsl:template>

  <xsl:template match="*" mode="trade">
    <xsl:apply-templates select="label"/>
  </xsl:template>

  <xsl:template name="tenant-total">
    <xsl:param name="total"/>
    <xsl:param name="discount" select="$record/commercialDiscount[. &gt; 0]"/>
    <div class="part bound">
      <div class="hold"/>
      <h3>Total locataire</h3>
      <table class="headless">
        <tbody>
          <xsl:if test="$discount">
            <tr>
              <td>Remise commerciale</td>
              <td class="number w15"><xsl:apply-templates select="$discount" mode="amount"/></td>
            </tr>
          </xsl:if>
          <tr class="total">
            <th>Total</th>
            <td class="number w15">
              <xsl:call-template name="number">
                <xsl:with-param name="value" select="$total"/>
              </xsl:call-template>
            </td>
          </tr>
        </tbody>
      </table>
    </div>
  </xsl:template>

  <xsl:template match="withdrawalOrders | visitWorks" mode="table">
    <table>
      <thead>
        <tr class="top">
          <th class="w15"><div class="hold"/>Corps d'état</th>
          <th class="w10">Pièce</th>
          <th class="w10">Code</th>
          <th>Libellé</th>
          <th class="n5">Qté</th>
          <th class="n5">Unité</th>
        </tr>
      </thead>
      <tbody>
        <xsl:for-each select="*">
          <tr>
            <td><xsl:apply-templates select="priceScheduleLine/article/buildingTrade/label"/></td>
            <td><xsl:apply-templates select="visitRoom/room" mode="name"/></td>
            <td><xsl:apply-templates select="priceScheduleLine/article/code"/></td>
            <td><xsl:apply-templates select="priceScheduleLine/article/label"/></td>
            <td class="number"><xsl:apply-templates select="quantity" mode="figure"/></td>
            <td><xsl:apply-templates select="priceScheduleLine/measurementUnit/code"/></td>
          </tr>
        </xsl:for-each>
      </tbody>
    </table>
  </xsl:template>
</xsl:stylesheet>
